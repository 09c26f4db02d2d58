import { createPortal } from 'react-dom'
import './BootSplash.css'

/** The picture that the page shows before the application runs, for waits right after it. */
export function BootSplash() {
  if (typeof document === 'undefined') return null
  return createPortal(
    <div
      className="boot"
      role="status"
      aria-live="polite"
      aria-label="Loading Kelvora"
      data-testid="boot-splash"
    >
      <div className="boot-ring">
        <img src="/splash-icon.png" alt="" />
        <i className="boot-orb" />
      </div>
      <span className="sr-only">Loading…</span>
    </div>,
    document.body,
  )
}
