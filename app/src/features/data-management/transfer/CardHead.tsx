import type { ReactNode } from 'react'
import type { DayCard } from '@/data/records/shootingDays'
import { CardMark } from '../cards/CardMark'
import './CardHead.css'

interface CardHeadProps {
  card: DayCard
  /** What is known of the card. */
  fact: ReactNode
  /** The answer, large enough to be read from afar. */
  children?: ReactNode
}

export const CardHead = ({ card, fact, children }: CardHeadProps) => (
  <header className="card-head">
    <CardMark card={card} size="lg" />
    <div className="grow">
      <h2>{card.cardLabel}</h2>
      <p className="secondary">{fact}</p>
    </div>
    {children}
  </header>
)
