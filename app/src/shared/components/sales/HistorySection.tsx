import type { ReactNode } from 'react'
import './HistorySection.css'

interface HistorySectionProps {
  title: string
  children: ReactNode
}

/** What has happened to a paper, or belongs to it: in its editor and beside a list. */
export const HistorySection = ({ title, children }: HistorySectionProps) => (
  <section className="sales-history">
    <h2>{title}</h2>
    {children}
  </section>
)
