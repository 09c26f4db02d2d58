/*
 * Leads through the work on one card at a time, with the day's other cards at the side. The card
 * in hand follows from the day's cards, the live copies and the id the parent holds; its live
 * progress, its record and the right to copy then decide which single view fills the step. Local
 * state holds just the card whose drives are being chosen again and the text of the last failure.
 * Child views report back through callbacks that change this state or ask the parent for another
 * card.
 */
import { useState } from 'react'
import { useCopies, useTransferSessions } from '@/core/data-management'
import { verdictOf } from '@/data/offloads'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, Notice } from '@/shared/components'
import { useNow } from '@/shared/hooks/ui/useNow'
import { isSilentCopy } from '../cards/silentCopy'
import { useDayCards } from '../cards/useDayCards'
import { OnlyOnComputers } from '../drives/OnlyOnComputers'
import { OutsideApplication } from '../outside/OutsideApplication'
import { StepLayout } from '../wizard/StepLayout'
import type { StepProps } from '../wizard/stepProps'
import { ChooseCard } from './ChooseCard'
import { CopyResult } from './CopyResult'
import { CopyRunning } from './CopyRunning'
import { DayCardList } from './DayCardList'
import { drivesOfCard } from './drivesOfCard'
import { RecordedCopy } from './RecordedCopy'
import { useStopText } from './resultTexts'
import { useCardInHand } from './useCardInHand'

interface TransferStepProps extends StepProps {
  /**
   * Undefined leaves the pick to useCardInHand.
   */
  cardId: string | undefined
  onCard: (id: string) => void
}

/** The step in which one card after the other is chosen, copied and read back. */
export function TransferStep({ offload, goTo, cardId, onCard }: TransferStepProps) {
  const { t } = useTranslation()
  const textOf = useStopText()
  const { dataProject, day, canCopy } = offload
  const copies = useCopies()
  const cards = useDayCards(dataProject, day)
  const sessions = useTransferSessions(day.id)
  /** The card whose drives are chosen anew, though it was copied before. */
  const [chosenId, setChosenId] = useState<string | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  const current = useCardInHand(cards, copies, cardId)
  // Undefined when the card has no offload or no live copy is known for it; the views then rely on
  // the record.
  const progress = current?.offload && copies.get(current.offload.id)
  /** The device that copies may be broken, and the card in this one's reader. */
  const isSilent = isSilentCopy(current?.offload, progress, useNow())
  // The first open card in the day's order besides the one in hand. If there is none, the result
  // gets no handler for going on.
  const next = cards.find(({ card, standing }) => standing === 'open' && card.id !== current?.card.id)
  // Both states belong to the card being left: a kept failure would stand above the next card, and
  // a kept id would reopen the choice on coming back.
  const open = (id: string) => {
    setChosenId(null)
    setFailure(null)
    onCard(id)
  }
  const fail = (error: unknown) => setFailure(textOf(error))

  // This early return has to stay below every hook, since React needs the same hooks in the same
  // order on each render.
  if (!current) {
    return (
      <EmptyState
        title={t('dataManagement.transfer.noCards', 'No cards on this day yet')}
        action={{
          label: t('dataManagement.transfer.addCards', 'Add cards'),
          onClick: () => goTo('shooting-day'),
        }}
      />
    )
  }
  const { card } = current
  const drives = drivesOfCard(current, dataProject, sessions)
  // A card without an offload has nothing else to show, so it counts as choosing by itself.
  // Holding an id instead of a flag ends the choice for a copied card as soon as another card
  // comes into hand.
  const isChoosing = chosenId === card.id || !current.offload
  // The first matching view wins. A live copy without a verdict comes before the choice, so a
  // running copy can't be covered by the form. Without the right to copy, the choice is skipped in
  // favour of a result, a record or the closing note. A copy stopped as 'elsewhere' is told from
  // its record, because the work goes on in another window.
  return (
    <StepLayout
      side={<DayCardList day={day} cards={cards} currentId={card.id} copies={copies} onOpen={open} />}
    >
      {failure && (
        <Notice tone="error" onClose={() => setFailure(null)}>
          {failure}
        </Notice>
      )}
      {progress && verdictOf(progress) === null ? (
        <CopyRunning card={card} progress={progress} />
      ) : isChoosing && canCopy ? (
        <ChooseCard
          key={card.id}
          offload={offload}
          current={current}
          onTemplate={() => goTo('folder-structure')}
          onFailed={fail}
          onStarted={(id) => (id === card.id ? setChosenId(null) : onCard(id))}
        />
      ) : progress && progress.stop !== 'elsewhere' ? (
        <CopyResult
          current={current}
          drives={drives}
          progress={progress}
          onChoose={() => setChosenId(card.id)}
          onNext={next && (() => open(next.card.id))}
          onFailed={fail}
        />
      ) : current.offload ? (
        <RecordedCopy current={current} offload={current.offload} drives={drives} isSilent={isSilent}>
          {canCopy && (current.standing !== 'busy' || isSilent) && (
            <Button onClick={() => setChosenId(card.id)}>
              {t('dataManagement.choose.again', 'Choose card and drives')}
            </Button>
          )}
        </RecordedCopy>
      ) : (
        <OnlyOnComputers />
      )}
      <OutsideApplication offload={offload} card={card} isBusy={current.standing === 'busy'} />
    </StepLayout>
  )
}
