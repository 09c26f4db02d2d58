/*
 * Draws a side list with one button per card of a shooting day, marks the card in hand and hands
 * the id of a clicked card to the parent. The words beside a card are the first that fit: when a
 * safe copy ended, when a running one should end, the last news of a silent one, or the plain word
 * for its standing. Live progress comes from the map of copies and the rest from the card's own
 * record, so a card without a live copy still has something to show.
 */
import type { CopyProgress } from '@/data/offloads'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { useNow } from '@/shared/hooks/ui/useNow'
import { CardMark } from '../cards/CardMark'
import { isCopied } from '../cards/cardState'
import { copiedShare } from '../cards/copiedShare'
import { StandingMark, standingWord } from '../cards/StandingMark'
import { isSilentCopy, lastNews } from '../cards/silentCopy'
import type { CardWithState } from '../cards/useDayCards'
import { clockTime } from './copyTimes'
import './DayCardList.css'

interface DayCardListProps {
  day: ShootingDay
  cards: readonly CardWithState[]
  currentId: string
  /**
   * Keyed by the id of the offload, not of the card.
   */
  copies: ReadonlyMap<string, CopyProgress>
  onOpen: (id: string) => void
}

/** The day's cards beside the one in hand. */
export function DayCardList({ day, cards, currentId, copies, onOpen }: DayCardListProps) {
  const { t } = useTranslation()
  const now = useNow()
  const title = t('dataManagement.dayNumber', 'Day {number}', { number: day.shootDayNumber })
  return (
    <aside className="ui-card day-card-list" aria-label={title}>
      <h2>{title}</h2>
      <ul>
        {cards.map(({ card, standing, offload, sameFilesAs }) => {
          // Undefined for a card without an offload and for an offload with no live copy here. A
          // busy card with an expected end shows that time before silence is even asked about.
          const progress = offload && copies.get(offload.id)
          return (
            <li key={card.id}>
              <button
                type="button"
                aria-current={card.id === currentId ? 'true' : undefined}
                onClick={() => onOpen(card.id)}
              >
                <CardMark card={card} />
                <b className="clip">{card.cardLabel}</b>
                <span className="grow clip secondary">
                  {standing === 'safe' && offload?.completedAt
                    ? clockTime(offload.completedAt)
                    : standing === 'busy' && progress?.readyAt
                      ? t('dataManagement.card.doneAt', 'Done at {time}', {
                          time: clockTime(progress.readyAt),
                        })
                      : standing === 'busy' && isSilentCopy(offload, progress, now)
                        ? lastNews(t, offload)
                        : standingWord(t, standing, sameFilesAs)}
                </span>
                <StandingMark
                  state={standing}
                  done={copiedShare(progress, offload)}
                  decorative={!isCopied(standing)}
                />
              </button>
            </li>
          )
        })}
      </ul>
    </aside>
  )
}
