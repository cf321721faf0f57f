/**
 * The pages that end a sign-in: the service leads its window to one of them, which hands over what stands in its address
 * to the window that opened it. That window closes this one.
 */
interface SignInPage {
  /** The function of the opener. */
  callback: string;
  /** Begins what is shown when it fails. */
  errorLabel: string;
  /** Finds the token or code, exactly as it stands in the address. */
  read(address: Location): string | null;
  closes?: true;
}

const find = (pattern: RegExp, text: string): string | null => pattern.exec(text)?.[1] || null;

const pages: Record<string, SignInPage> = {
  dropbox: {
    callback: 'onDropboxCallback',
    errorLabel: 'Dropbox: ',
    read: ({ hash }) => find(/access_token=([^&]*)&/, hash),
  },
  github: {
    callback: 'onGitHubCallback',
    errorLabel: 'GitHub: ',
    read: ({ search }) => find(/code=(.*)$/, search),
  },
  gitlab: {
    callback: 'onGitLabCallback',
    errorLabel: 'GitLab error: ',
    read: ({ href }) => find(/access_token=([^&]*)/, href),
    closes: true,
  },
  onedrive: {
    callback: 'onOneDriveCallback',
    errorLabel: 'OneDrive: ',
    read: ({ hash }) => find(/[#&]access_token=([^&]*)/, hash),
  },
};

export function finishSignIn(service: string, page: Window): void {
  const { callback, errorLabel, read, closes } = pages[service];
  try {
    const opener = page.opener as Record<string, any> | null;
    if (!opener?.[callback]) return;
    opener[callback](read(page.location), page);
    if (closes) page.close();
  } catch (error) {
    page.alert(errorLabel + error);
    page.close();
  }
}
