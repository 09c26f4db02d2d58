/*
 * Turns the cards of a day into the edits that its card sections call. Writes go through
 * `setCards`, which gives updateShootingDay a function over the current record, so an edit builds
 * on the cards as they are then, not as they were rendered. Labels and new cards are counted from
 * the days of this render. `withReel` writes nothing: it works out a patch of the kind that
 * `change` takes.
 */
import { daysForReels, updateShootingDay } from '@/core/data-management'
import { cameraCard, cardLabelOf, soundCard } from '@/data/data-management'
import type { DayCamera, DayCard } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import type { OpenDay } from '../wizard/useOffloadDay'

/** What can be done with the cards of a day. Reels count on over all days of the production, this one too. */
export function useDayCardEdits({ day, days }: Pick<OpenDay, 'day' | 'days'>) {
  const { t } = useTranslation()
  const counted = daysForReels(days, day)
  const setCards = (edit: (cards: readonly DayCard[]) => DayCard[]) =>
    updateShootingDay(day.id, (current) => ({ ...current, cards: edit(current.cards) }))
  const add = (card: DayCard) => setCards((cards) => [...cards, card])
  return {
    sound: day.cards.filter(({ kind }) => kind === 'sound'),
    // Case doesn't matter, so 'a' finds the cards of 'A'. A card without a camera letter is found
    // for no letter.
    cardsOf: (letter: string) =>
      day.cards.filter(({ cameraLetter }) => cameraLetter?.toUpperCase() === letter.toUpperCase()),
    nextLabel: (camera?: DayCamera) => (camera ? cameraCard(camera, counted) : soundCard(counted)).cardLabel,
    addCamera: (camera: DayCamera) => add(cameraCard(camera, counted)),
    addSound: () => add(soundCard(counted)),
    remove: (id: string) => {
      // Read before the card goes, because the undo message names it.
      const label = day.cards.find((card) => card.id === id)?.cardLabel ?? ''
      stepWithUndo(t('dataManagement.cards.removed', '{label} removed', { label }), () =>
        setCards((cards) => cards.filter((card) => card.id !== id)),
      )
    },
    change: (id: string, patch: Partial<DayCard>) =>
      setCards((cards) => cards.map((card) => (card.id === id ? { ...card, ...patch } : card))),
  }
}

export type DayCardEdits = ReturnType<typeof useDayCardEdits>

/** Another reel number gives another label, unless somebody wrote one of their own. */
export function withReel(card: DayCard, reelNumber: number): Partial<DayCard> {
  // The label counts as somebody's own when it differs from the one that the old reel number
  // gives. It is then left out of the patch and stays.
  const isOwn = card.cardLabel !== cardLabelOf(card.cameraLetter, card.reelNumber)
  return {
    reelNumber,
    reelOverridden: true,
    ...(!isOwn && { cardLabel: cardLabelOf(card.cameraLetter, reelNumber) }),
  }
}
