import type { ReactNode } from 'react'
import './Widget.css'

interface WidgetProps {
  title: string
  /** Stands in quiet letters at the right end of the head. */
  detail?: ReactNode
  children: ReactNode
}

/** A card of the dashboard with its heading. */
export const Widget = ({ title, detail, children }: WidgetProps) => (
  <section className="ui-card production-widget" aria-label={title}>
    <header>
      <h2>{title}</h2>
      {detail && <span className="muted">{detail}</span>}
    </header>
    {children}
  </section>
)
