/*
 * Draws the dialog from its props and keeps only two things itself: the state of the sketch switch
 * and the link that was copied last. A click on a radio button or on the switch changes no right
 * here; it calls `onAccessRightChange`, and the marked button moves when the caller passes a new
 * `currentAccessRight`. A change that the service refuses therefore leaves the old right marked.
 * The part with the link is drawn only while the right isn't `NONE`.
 */
import React, { useState } from 'react';
import { AccessRight } from './accessRights';
import './dialog.css';
import { Toggle } from './Toggle';
import { getText } from './texts';

interface FileAccessDialogProps {
  fileName: string;
  /**
   * The right that is marked. It has to follow what the service has, not what was clicked, because
   * the dialog keeps no choice of its own.
   */
  currentAccessRight: AccessRight;
  /**
   * Gets both values on a change of either, so the caller can store the right and build the
   * matching link from one call.
   */
  onAccessRightChange: (accessRight: AccessRight, isSketchModeEnabled: boolean) => void;
  /**
   * Shown and copied as it stands. The dialog doesn't add the sketch mode to it, so the caller has
   * to pass a new link when that changes.
   */
  externalLink: string;
  onClose: () => void;
}

/**
 * The order of the radio buttons. Each value is also the key of its text in `getText`, so a new
 * right needs a text of the same name.
 */
const rights = [AccessRight.NONE, AccessRight.READ, AccessRight.WRITE];

/** Asks who may open a document by its link. */
export function FileAccessDialog(props: FileAccessDialogProps) {
  const { fileName, currentAccessRight, onAccessRightChange, externalLink, onClose } = props;
  // Kept here and not in the switch, which goes away with the right `NONE`: the choice is still
  // there, and is sent along, when a right is chosen again.
  const [isSketchModeEnabled, setSketchMode] = useState(false);
  // The copied link itself rather than a flag. When the link changes, say from "#42" to
  // "?ui=sketch#42", it no longer equals this one, and the button offers to copy again without any
  // reset.
  const [copied, setCopied] = useState('');
  const isShared = currentAccessRight !== AccessRight.NONE;

  const changeSketchMode = (enabled: boolean): void => {
    setSketchMode(enabled);
    // Sends the present right again, as the callback is the only way for the caller to learn of
    // the switch. `PendleoFileAccessDialog` treats this like any other change: the link is deleted
    // and one with the same right is made.
    if (isShared) onAccessRightChange(currentAccessRight, enabled);
  };

  return (
    <section className="pfa-dialog" role="dialog" aria-label={getText('title')}>
      <header className="pfa-header">
        <h2>
          {getText('title')} <span title={fileName}>{fileName}</span>
        </h2>
        <button type="button" className="pfa-close" aria-label={getText('close')} onClick={onClose}>
          ×
        </button>
      </header>
      <div className="pfa-content">
        <fieldset className="pfa-rights">
          <legend>{getText('externalLink')}</legend>
          {rights.map(right => (
            <label key={right} className="pfa-right">
              <input
                type="radio"
                checked={right === currentAccessRight}
                onChange={() => onAccessRightChange(right, isSketchModeEnabled)}
              />
              {getText(right)}
            </label>
          ))}
        </fieldset>
        {isShared && (
          <div className="pfa-link">
            <div className="pfa-link-header">
              <span>{getText('sketch')}</span>
              <Toggle size="s" checked={isSketchModeEnabled} onChange={changeSketchMode} title={getText('sketch')} />
            </div>
            <div className="pfa-link-row">
              <a href={externalLink} target="_blank" rel="noreferrer" title={externalLink}>
                {externalLink}
              </a>
              <button
                type="button"
                onClick={() => navigator.clipboard.writeText(externalLink).then(() => setCopied(externalLink))}
              >
                {getText(copied === externalLink ? 'copied' : 'copy')}
              </button>
            </div>
          </div>
        )}
      </div>
    </section>
  );
}
