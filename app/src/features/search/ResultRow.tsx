import { memo } from 'react'
import { Link } from 'react-router'
import type { SearchHit } from '@/core/search'
import { useTranslation } from '@/i18n'
import { Tapes } from '@/shared/components'
import { Marked } from '@/shared/components/Marked'
import { formatQuantity } from '@/shared/utils/quantity'
import { MatchSnippet } from './MatchSnippet'
import { whyFound } from './whyFound'

interface ResultRowProps {
  hit: SearchHit
  /** The words that were looked for, and what stands for them. */
  terms: readonly string[]
  marked: readonly string[]
}

/** A result: what it is, why it was found and where it is. */
export const ResultRow = memo(function ResultRow({ hit, terms, marked }: ResultRowProps) {
  const { t } = useTranslation()
  const { kind, result } = hit
  const { name, quantity, cameras = [], place, to } = result
  const matches = whyFound(hit, terms)
  return (
    <div className="hit">
      <kind.icon aria-hidden="true" />
      <Link to={to} tabIndex={-1} className="name clip">
        {quantity !== undefined && <b>{formatQuantity(quantity)}×</b>} <Marked text={name} query={marked} />
      </Link>
      <span className="why clip">
        <MatchSnippet kind={kind} matches={matches} terms={marked} t={t} />
      </span>
      {cameras.length > 0 && <Tapes cameras={cameras} most={4} />}
      <span className="place clip">{place}</span>
    </div>
  )
})
