/*
 * Draws a switch as a label around a hidden checkbox. The label takes the focus, the keys and the
 * role, while the checkbox carries the name and value for a form. A key press becomes a click on
 * the label, the browser hands the click to the checkbox, and its change event calls `onChange`,
 * so mouse and keyboard end on the same path. The component keeps no state: it shows `checked`
 * until the caller passes another value.
 */
import React, { useId } from 'react';
import './toggle.css';

export type ToggleSize = 's' | 'm' | 'l';
export type ToggleColor = 'blue' | 'green' | 'red' | 'purple' | 'orange';

export interface ToggleProps {
  checked: boolean;
  /**
   * Gets the value that is wanted, not the present one: a click while `checked` is false calls it
   * with true.
   */
  onChange: (checked: boolean) => void;
  size?: ToggleSize;
  color?: ToggleColor;
  name?: string;
  disabled?: boolean;
  className?: string;
  title?: string;
}

/** A switch. */
export function Toggle(props: ToggleProps) {
  const { checked, onChange, size = 'm', color = 'blue', name, disabled = false, className = '', title = '' } = props;
  // Differs for each switch on the page, so that every label reaches its own checkbox.
  const id = useId();
  return (
    <label
      // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: pages style and find it as a label.
      role="switch"
      aria-checked={checked}
      aria-disabled={disabled}
      tabIndex={disabled ? -1 : 0}
      htmlFor={id}
      title={title}
      onKeyDown={event => {
        // Other keys keep their usual effect; Tab above all must still leave the switch.
        if (event.key !== ' ' && event.key !== 'Enter') return;
        // Otherwise the space bar would scroll the page as well.
        event.preventDefault();
        // Goes through the label's `htmlFor` to the checkbox. With `disabled` the browser doesn't
        // toggle the box, so no check is needed here.
        event.currentTarget.click();
      }}
      className={['pfa-toggle', `pfa-toggle-${size}`, `pfa-toggle-${color}`, className].filter(Boolean).join(' ')}
    >
      <input
        id={id}
        type="checkbox"
        name={name}
        checked={checked}
        disabled={disabled}
        hidden
        onChange={event => onChange(event.target.checked)}
      />
      <span className="pfa-toggle-track" />
    </label>
  );
}
