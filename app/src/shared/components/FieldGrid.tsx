import type { ReactNode } from 'react'
import './FieldGrid.css'

/** Fields of a form in two columns; those with the class `whole` take a line of their own. */
export const FieldGrid = ({ children }: { children: ReactNode }) => (
  <div className="ui-field-grid">{children}</div>
)
