import type { ReactNode } from 'react'
import './Facts.css'

/** Short lines, each with what belongs to it at its end. */
export const Facts = ({ children }: { children: ReactNode }) => <ul className="ui-facts">{children}</ul>
