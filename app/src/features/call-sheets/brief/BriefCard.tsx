import type { ReactNode } from 'react'
import './BriefCard.css'

interface BriefCardProps {
  title: string
  testId?: string
  children: ReactNode
}

export function BriefCard({ title, testId, children }: BriefCardProps) {
  return (
    <section className="ui-card brief-card" data-testid={testId}>
      <h3>{title}</h3>
      {children}
    </section>
  )
}
