import { SquareArrowOutUpRight } from 'lucide-react'
import { useState } from 'react'
import { sessionForDay, updateShootingDay } from '@/core/data-management'
import type { DayCard } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { nowIso } from '@/shared/utils/plain'
import type { OpenDay } from '../wizard/useOffloadDay'
import { HandOffDialog } from './HandOffDialog'
import { NotifierDialog } from './NotifierDialog'
import { TellWhenDone } from './TellWhenDone'
import './OutsideApplication.css'

interface OutsideApplicationProps {
  offload: OpenDay
  card: DayCard
  /** The card is on its way already. */
  isBusy: boolean
}

/** Where this browser reaches no drive: the session has to say where its cards went. */
const elsewhere = () => [{ id: 'offshoot', handleId: 'offshoot', label: 'Offshoot', addedAt: nowIso() }]

/** Hands a card to Offshoot, and offers a message once it is copied. */
export function OutsideApplication({ offload, card, isBusy }: OutsideApplicationProps) {
  const { t } = useTranslation()
  const { dataProject, day, folderOf } = offload
  const [sessionId, setSessionId] = useState<string | null>(null)
  const [isFollowing, setIsFollowing] = useState(false)
  const { drives } = dataProject
  /** The folder for the card; undefined where nobody chose a template. */
  const folder = folderOf(card.id)
  const handOff = () => {
    const handedOff = { label: card.cardLabel, at: nowIso() }
    updateShootingDay(day.id, (now) => ({
      ...now,
      cards: now.cards.map((one) => (one.id === card.id ? { ...one, handedOff } : one)),
    }))
    setSessionId(sessionForDay(day, dataProject, drives.length ? drives : elsewhere()).id)
  }
  return (
    <div className="outside-application">
      <Button
        className="desk"
        variant="quiet"
        icon={SquareArrowOutUpRight}
        disabled={isBusy}
        onClick={handOff}
      >
        {t('offshoot.open', 'Copy with Offshoot')}
      </Button>
      <TellWhenDone />
      {sessionId && (
        <HandOffDialog
          card={card}
          sessionId={sessionId}
          folder={folder ?? []}
          drives={drives}
          onFollow={() => {
            setSessionId(null)
            setIsFollowing(true)
          }}
          onClose={() => setSessionId(null)}
        />
      )}
      {isFollowing && <NotifierDialog onClose={() => setIsFollowing(false)} />}
    </div>
  )
}
