import type { ReactNode, RefObject } from 'react'
import './SalesEditor.css'

interface SalesEditorProps {
  /** Head, notices and dialogs of the page. */
  above: ReactNode
  below?: ReactNode
  /** The sums that the paper comes to. */
  figures: ReactNode
  /** The paper as the customer gets it, which is shown where there is room. */
  paper?: ReactNode
  form?: RefObject<HTMLDivElement | null>
  /** The parts of the form. */
  children: ReactNode
}

/** A paper with prices, as a form with what comes out beside it. */
export const SalesEditor = ({ above, below, figures, paper, form, children }: SalesEditorProps) => (
  <div className="sales-editor">
    {above}
    <div className="sides">
      <div ref={form}>
        {figures}
        <div className="ui-card form">{children}</div>
      </div>
      {paper}
    </div>
    {below}
  </div>
)
