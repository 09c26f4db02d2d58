import { type ReactNode, useId } from 'react'
import './SettingsCard.css'

interface SettingsCardProps {
  /** Id to which links to the card lead. */
  id?: string
  /** Title of the card. Where it is alone on its page, the page has one. */
  title?: string
  text?: ReactNode
  /** Rows of the card, or anything else. */
  children?: ReactNode
}

export function SettingsCard({ id, title, text, children }: SettingsCardProps) {
  const headingId = useId()
  return (
    <section
      id={id}
      className="ui-card settings-card"
      data-tour="settings-card"
      aria-labelledby={title && headingId}
    >
      {title && <h2 id={headingId}>{title}</h2>}
      {text && <p className="lead">{text}</p>}
      {children}
    </section>
  )
}

interface SettingsRowProps {
  title: ReactNode
  description?: ReactNode
  /** The control at the end of the row. */
  children?: ReactNode
  /** The name by which a tour finds the row. */
  'data-tour'?: string
}

export function SettingsRow({ title, description, children, 'data-tour': tour }: SettingsRowProps) {
  return (
    <div className="settings-row" data-tour={tour}>
      <div className="grow">
        <p>{title}</p>
        {description && <div className="muted">{description}</div>}
      </div>
      {children}
    </div>
  )
}
