/*
 * Lists cards as rows of editable fields and leaves all state to the caller. A changed label goes
 * through `withLabel`, the other fields into a plain copy of the card, and both reach `onChange`.
 * A label that is used twice gets a hint but is still accepted.
 */
import { Plus } from 'lucide-react'
import { offloadLimits } from '@/data/data-management'
import type { DayCard } from '@/data/records/shootingDays'
import { withLabel } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { readCardSize } from './readCardSize'

/**
 * The caller decides whose cards these are. For the hint each label is put in small letters before
 * it is looked up, so a card “A001” is found as “a001” in `repeated`.
 */
interface ReportCardsProps {
  /** The cards of one camera, or of sound. */
  cards: readonly DayCard[]
  /** Labels that another card of the production has too, in small letters. */
  repeated: ReadonlySet<string>
  /**
   * Left out, the list has no button for adding a card.
   */
  onAdd?: () => void
  /**
   * Gets the whole card and not just the changed field. An emptied size arrives as undefined,
   * which differs from 0, and a negative one is raised to 0: 64 stays 64, while -5 becomes 0.
   */
  onChange: (card: DayCard) => void
  /**
   * Called by the delete button of the row; the row goes once the caller passes `cards` without
   * this card.
   */
  onRemove: (card: DayCard) => void
}

/** The cards that were filled: what stands on them, how much is on them, and what the camera calls them. */
export function ReportCards({ cards, repeated, onAdd, onChange, onRemove }: ReportCardsProps) {
  const { t } = useTranslation()
  return (
    <div className="wide report-cards">
      <ul>
        {cards.map((card) => (
          <li key={card.id}>
            <TextField
              label={t('dailyReport.cards.label', 'Card')}
              maxLength={offloadLimits.cardLabel}
              value={card.cardLabel}
              hint={
                repeated.has(card.cardLabel.toLowerCase()) &&
                t('dailyReport.cards.repeated', 'Another card has this label')
              }
              onChange={(label) => onChange(withLabel(card, label))}
            />
            <AmountField
              label={t('dailyReport.cards.size', 'Size')}
              suffix="GB"
              read={readCardSize}
              value={card.sizeGb}
              onChange={(size) =>
                onChange({ ...card, sizeGb: size === null ? undefined : Math.max(0, size) } as DayCard)
              }
            />
            <TextField
              label={t('dailyReport.cards.source', 'Source')}
              value={card.sourcePath}
              onChange={(sourcePath) => onChange({ ...card, sourcePath })}
            />
            <DeleteButton
              label={t('dailyReport.cards.remove', 'Remove {card}', { card: card.cardLabel })}
              onDelete={() => onRemove(card)}
            />
          </li>
        ))}
      </ul>
      {onAdd && (
        <Button data-edits icon={Plus} onClick={onAdd}>
          {t('dailyReport.cards.add', 'Add card')}
        </Button>
      )}
    </div>
  )
}
