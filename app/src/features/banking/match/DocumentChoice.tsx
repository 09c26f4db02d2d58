import type { ReactNode } from 'react'
import { openAmount, type ScoredCandidate } from '@/data/banking'
import { Sum } from '@/shared/components/Sum'
import './DocumentChoice.css'

/** The documents that a payment may be for. */
export const DocumentChoices = ({ children }: { children: ReactNode }) => (
  <div className="bank-choices">{children}</div>
)

interface DocumentChoiceProps {
  candidate: ScoredCandidate
  name: string
  detail: string
  isChosen: boolean
  /** The key that chooses this document. */
  shortcut?: number | undefined
  onChoose: () => void
}

export function DocumentChoice({
  candidate,
  name,
  detail,
  isChosen,
  shortcut,
  onChoose,
}: DocumentChoiceProps) {
  return (
    <button type="button" className="bank-choice" aria-pressed={isChosen} onClick={onChoose}>
      {shortcut && <kbd>{shortcut}</kbd>}
      <span className="names">
        <b className="clip">{name}</b>
        <small className="muted clip">{detail}</small>
      </span>
      <Sum amount={Math.abs(openAmount(candidate))} currency={candidate.currency} />
      <b>{Math.round(candidate.matchScore * 100)}</b>
    </button>
  )
}

/** A line among the documents that is none itself, such as a link. */
export const ChoiceLine = ({ children, onClick }: { children: ReactNode; onClick?: () => void }) =>
  onClick ? (
    <button type="button" className="bank-choice" onClick={onClick}>
      {children}
    </button>
  ) : (
    <div className="bank-choice">{children}</div>
  )
