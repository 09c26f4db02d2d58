import { validateShootingDayCard } from '@/data/data-management'
import type { DayCard } from '@/data/records/shootingDays'
import { withLabel } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { CountField } from './CountField'
import { withReel } from './useDayCardEdits'

interface CardDialogProps {
  card: DayCard
  repeated: ReadonlySet<string>
  onSave: (patch: Partial<DayCard>) => void
  onClose: () => void
}

export function CardDialog({ card, repeated, onSave, onClose }: CardDialogProps) {
  const { t } = useTranslation()
  const form = useDraft(card, {
    name: 'dayCard',
    check: (values) => ({
      cardLabel:
        !!validateShootingDayCard(values) &&
        t(
          'dataManagement.cards.labelFault',
          'Write a label of up to 64 characters, as it stands on the card.',
        ),
    }),
    save: (changes) => onSave(changes),
  })
  const { cardLabel, reelNumber, codec } = form.values
  return (
    <FormDialog form={form} title={t('dataManagement.cards.form', 'Card')} width={440} onClose={onClose}>
      <CountField
        label={t('dataManagement.cards.reel', 'Reel')}
        value={reelNumber}
        onChange={(reel) => form.set((values) => withReel(values, reel))}
      />
      <TextField
        label={t('dataManagement.cards.label', 'Label on the card')}
        maxLength={64}
        {...form.field('cardLabel')}
        onChange={(text) => form.set((values) => withLabel(values, text))}
        hint={
          cardLabel !== card.cardLabel && repeated.has(cardLabel.toLowerCase())
            ? t('dataManagement.cards.repeated', 'Another card has this label too')
            : undefined
        }
      />
      <TextField
        label={t('dataManagement.cards.codec', 'Codec')}
        value={codec}
        onChange={(text) => form.set({ codec: text || undefined })}
      />
    </FormDialog>
  )
}
