import { OctagonAlert } from 'lucide-react'
import { type Translate, useTranslation } from '@/i18n'
import { StatusMark } from '@/shared/components'
import type { CardStanding, OnDrive } from './cardState'
import './StandingMark.css'

/** Somebody called a session done, whatever its copies say: never green. */
type State = CardStanding | OnDrive | 'closed'

/** The standing of a card in words. `other` is the card that has the same files, where it is known. */
export const standingWord = (t: Translate, state: State, other?: string): string => {
  switch (state) {
    case 'open':
    case 'none':
      return t('dataManagement.card.open', 'Not copied')
    case 'busy':
      return t('dataManagement.card.busy', 'Copying')
    case 'safe':
      return t('dataManagement.card.safe', 'Safe')
    case 'whole':
      return t('dataManagement.card.whole', 'Copied and read back')
    case 'reported':
      return t('dataManagement.copy.copied', 'Copied')
    case 'one-copy':
      return t('dataManagement.card.oneCopy', 'One copy only')
    case 'same-files':
      return other
        ? t('dataManagement.card.sameFiles', 'Has the same files as {card}', { card: other })
        : t('dataManagement.card.sameTwice', 'Same files twice')
    case 'closed':
      return t('dataManagement.card.closed', 'Complete')
    case 'stopped':
      return t('dataManagement.card.stopped', 'Canceled')
    case 'bad':
      return t('dataManagement.card.bad', 'Not complete')
  }
}

interface StandingMarkProps {
  state: State
  /** How much of the card is copied, from 0 to 1. */
  done?: number | undefined
  /** The word stands beside the mark, which needs no label then. */
  decorative?: boolean
}

/** How far a card has come, altogether or on one drive. */
export function StandingMark({ state, done, decorative = false }: StandingMarkProps) {
  const { t } = useTranslation()
  return (
    <span
      className={`card-standing is-${state}`}
      {...(decorative ? { 'aria-hidden': true } : { role: 'img', 'aria-label': standingWord(t, state) })}
    >
      {mark(state, done)}
    </span>
  )
}

function mark(state: State, done: number | undefined) {
  switch (state) {
    case 'busy':
      return done === undefined ? (
        <StatusMark level="half" />
      ) : (
        <i
          className="card-ring"
          style={{ '--done': `${Math.round(done * 360)}deg` } as React.CSSProperties}
        />
      )
    case 'safe':
    case 'whole':
    case 'reported':
    case 'closed':
      return <StatusMark level="full" />
    case 'one-copy':
    case 'same-files':
      return <StatusMark level="triangle" />
    case 'stopped':
      return <StatusMark level="struck" />
    case 'bad':
      return <OctagonAlert />
    case 'open':
    case 'none':
      return <StatusMark level="ring" />
  }
}
