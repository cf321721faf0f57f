/*
 * Draws a user as a picture or as initials on an optional background. Initials stand in when there
 * is no picture address and also when the picture fails to load.
 */
import { App } from '../App/App';
import type { CorvaneUser } from '../files/CorvaneUser';

export interface ShownUser extends CorvaneUser {
  /** What stands for a picture. */
  initials?: string;
  background?: string;
}

/** The picture of a user or, without one, what stands for it. */
export function createAvatar(user: ShownUser, isSmall = false): HTMLElement {
  const avatar = document.createElement('span');
  avatar.className = isSmall ? 'userProfile geSmall' : 'userProfile';
  avatar.style.background = user.background ?? '';
  const writeInitials = (): void => {
    const initials = document.createElement('span');
    initials.className = 'userInitials';
    // Spreading splits by code points, so a leading emoji made of a surrogate pair isn't cut;
    // 'anna' gives 'A'.
    initials.textContent = user.initials ?? [...(user.displayName ?? '')][0]?.toUpperCase() ?? '';
    avatar.replaceChildren(initials);
  };
  // The default picture is for users with neither initials nor a display name.
  const url = user.pictureUrl || (user.initials || user.displayName ? null : App.defaultUserPicture);
  if (!url) {
    writeInitials();
    return avatar;
  }
  const image = document.createElement('img');
  image.alt = '';
  image.referrerPolicy = 'no-referrer';
  image.addEventListener('error', writeInitials);
  image.src = url;
  avatar.append(image);
  return avatar;
}
