import type { ReactNode } from 'react'
import './Fields.css'

/** Fields side by side: two in a line, `third` for three, `whole` for one. */
export const Fields = ({ children }: { children: ReactNode }) => (
  <div className="expense-fields">{children}</div>
)
