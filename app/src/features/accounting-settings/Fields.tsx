import type { ReactNode } from 'react'
import './Fields.css'

/** Fields in two columns, on phones in one. */
export const Fields = ({ children }: { children: ReactNode }) => (
  <div className="accounting-fields">{children}</div>
)
