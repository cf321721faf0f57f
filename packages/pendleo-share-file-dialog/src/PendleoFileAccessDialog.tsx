import React, { useEffect, useRef, useState } from 'react';
import { AccessRight, generateSharedUrl } from './accessRights';
import { FileAccessDialog } from './FileAccessDialog';
import { loadAccessRight, replaceLink } from './sharing';

/** The dialog goes on showing what is known; whoever has built the page learns why. */
const report = (error: unknown): void => console.error('Access by link:', error);

interface PendleoFileAccessDialogProps {
  /** The address of the service, without a "/" at its end. */
  apiUrl: string;
  documentId: number;
  fileName: string;
  onClose: () => void;
}

/** Shows what the external link of a document allows, and changes it. */
export function PendleoFileAccessDialog({ apiUrl, documentId, fileName, onClose }: PendleoFileAccessDialogProps) {
  const [right, setRight] = useState(AccessRight.NONE);
  const [link, setLink] = useState(() => generateSharedUrl(documentId));
  /** The right that the service has, for changes that follow each other quickly: each waits for the one before. */
  const stored = useRef(AccessRight.NONE);
  const changes = useRef(Promise.resolve());
  const current = useRef('');
  const document = `${apiUrl} ${documentId}`;

  const show = (accessRight: AccessRight, isSketchModeEnabled = false): void => {
    // The dialog may show another document by now.
    if (current.current !== document) return;
    stored.current = accessRight;
    setRight(accessRight);
    setLink(generateSharedUrl(documentId, isSketchModeEnabled));
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new document is the only reason to load again.
  useEffect(() => {
    current.current = document;
    // Until the service has answered, nothing is known of the link.
    show(AccessRight.NONE);
    loadAccessRight(apiUrl, documentId).then(show, report);
    return () => {
      current.current = '';
    };
  }, [apiUrl, documentId]);

  const change = async (accessRight: AccessRight, isSketchModeEnabled: boolean): Promise<void> => {
    try {
      await replaceLink(apiUrl, documentId, stored.current, accessRight);
      show(accessRight, isSketchModeEnabled);
    } catch (error) {
      report(error);
      // Some steps may have been made: what the service has now is what counts.
      await loadAccessRight(apiUrl, documentId).then(show, report);
    }
  };

  return (
    <FileAccessDialog
      fileName={fileName}
      currentAccessRight={right}
      externalLink={link}
      onClose={onClose}
      onAccessRightChange={(accessRight, isSketchModeEnabled) => {
        changes.current = changes.current.then(() => change(accessRight, isSketchModeEnabled));
      }}
    />
  );
}
