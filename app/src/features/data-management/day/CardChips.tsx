import { TriangleAlert, X } from 'lucide-react'
import { useState } from 'react'
import type { DayCard } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { CardDialog } from './CardDialog'

interface CardChipsProps {
  cards: readonly DayCard[]
  nextLabel: string
  /** Labels that another card of the production has too, in small letters. */
  repeated: ReadonlySet<string>
  testid: string
  empty?: string
  onAdd: () => void
  onChange: (id: string, patch: Partial<DayCard>) => void
  onRemove: (id: string) => void
}

/** The cards of a camera or of sound; a press on one opens it. */
export function CardChips({
  cards,
  nextLabel,
  repeated,
  testid,
  empty,
  onAdd,
  onChange,
  onRemove,
}: CardChipsProps) {
  const { t } = useTranslation()
  const [editedId, setEditedId] = useState<string | null>(null)
  const edited = cards.find(({ id }) => id === editedId)
  return (
    <div className="day-chips">
      {cards.length === 0 && empty && (
        <span className="muted" data-testid={`dm-cards-empty-${testid}`}>
          {empty}
        </span>
      )}
      {cards.map((card) => {
        const isRepeated = repeated.has(card.cardLabel.toLowerCase())
        return (
          <span key={card.id} className="day-chip">
            <button
              type="button"
              aria-label={t('dataManagement.cards.edit', 'Edit {label}, reel {reel}', {
                label: card.cardLabel,
                reel: card.reelNumber,
              })}
              title={
                isRepeated ? t('dataManagement.cards.repeated', 'Another card has this label too') : undefined
              }
              onClick={() => setEditedId(card.id)}
            >
              {isRepeated && <TriangleAlert />}
              {card.cardLabel}
            </button>
            <button
              type="button"
              className="is-remove"
              aria-label={t('dataManagement.cards.remove', 'Remove {label}', { label: card.cardLabel })}
              onClick={() => onRemove(card.id)}
            >
              <X />
            </button>
          </span>
        )
      })}
      <button
        type="button"
        className="day-chip is-new"
        data-testid={`dm-cards-add-${testid}`}
        onClick={onAdd}
      >
        {t('dataManagement.cards.addCard', '+ Add card')} <small className="muted">{nextLabel}</small>
      </button>
      {edited && (
        <CardDialog
          card={edited}
          repeated={repeated}
          onSave={(patch) => onChange(edited.id, patch)}
          onClose={() => setEditedId(null)}
        />
      )}
    </div>
  )
}
