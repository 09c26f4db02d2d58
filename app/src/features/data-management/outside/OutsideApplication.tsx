import { writeSourceLabel } from '@common/sourceLabel'
import { SquareArrowOutUpRight } from 'lucide-react'
import { useState } from 'react'
import { handOffCard, sessionForDay } from '@/core/data-management'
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
  /** What the source is called there, once the card is handed over. */
  const [label, setLabel] = useState<string | null>(null)
  const [isFollowing, setIsFollowing] = useState(false)
  const { drives } = dataProject
  /** The folder for the card; undefined where nobody chose a template. */
  const folder = folderOf(card.id)
  const handOff = () => {
    const cardLabel = handOffCard(day, card, folder)
    const { id: sessionId } = sessionForDay(day, dataProject, drives.length ? drives : elsewhere())
    setLabel(writeSourceLabel({ kind: card.kind, cardLabel, sessionId }))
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
      {label && (
        <HandOffDialog
          card={card}
          label={label}
          folder={folder ?? []}
          drives={drives}
          onFollow={() => {
            setLabel(null)
            setIsFollowing(true)
          }}
          onClose={() => setLabel(null)}
        />
      )}
      {isFollowing && <NotifierDialog onClose={() => setIsFollowing(false)} />}
    </div>
  )
}
