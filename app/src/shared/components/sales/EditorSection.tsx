import { ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'

interface EditorSectionProps {
  /** For whoever leads here: setting `open` on this element shows the section. */
  id?: string
  title: string
  detail?: string
  /** Open from the start, where something in the section differs from the usual. */
  isOpen?: boolean
  children: ReactNode
}

/** A part of the form that most invoices do without. */
export function EditorSection({ id, title, detail, isOpen = false, children }: EditorSectionProps) {
  const [isShown, setIsShown] = useState(isOpen)
  return (
    <details
      id={id}
      className="fold"
      open={isShown}
      onToggle={(event) => setIsShown(event.currentTarget.open)}
    >
      <summary>
        <ChevronRight aria-hidden="true" />
        <b>{title}</b>
        {detail && <span className="muted">{detail}</span>}
      </summary>
      {isShown && <div>{children}</div>}
    </details>
  )
}
