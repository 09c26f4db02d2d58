import { Info, Pause, Play, TriangleAlert, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { cancelCopy, pauseCopy, resumeCopy, useCopies } from '@/core/data-management'
import type { CopyProgress } from '@/data/offloads'
import type { DayCard } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatFileSize } from '@/shared/utils/fileSize'
import { CardHead } from './CardHead'
import { CopyLanes } from './CopyLanes'
import { clockTime } from './copyTimes'
import './CopyRunning.css'

/** The now line moves, also while a large file changes nothing else. */
function useEachSecond(): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [])
  return now
}

/** A drive that slept needs less to wake up, and a slow one to take a part of a clip. */
const longestStillMs = 40_000

/** Whether nothing has been written or read for so long that a card or a drive must hang. */
function useStandsStill({ drives, files, status, isPaused }: CopyProgress, now: number): boolean {
  const isHeld = isPaused || status === 'pending' || drives.some(({ awaits }) => awaits)
  const done = drives.map(({ copied, copiedBytes, verified, verifiedBytes }) =>
    [copied, copiedBytes, verified, verifiedBytes].join(),
  )
  const stand = [isHeld, files, ...done].join()
  const [last, setLast] = useState({ stand, at: now })
  if (last.stand !== stand) setLast({ stand, at: now })
  return !isHeld && last.stand === stand && now - last.at > longestStillMs
}

/** The card that this one waits for: a device copies one after the other. */
function useEarlierCard({ id, status }: CopyProgress): string | undefined {
  const copies = useCopies()
  if (status !== 'pending') return undefined
  const isCopying = (other: CopyProgress) => other.status === 'copying' || other.status === 'verifying'
  return [...copies.values()].find((other) => other.id !== id && isCopying(other))?.cardLabel
}

/** A card on its way. Everybody asks when it can go back to the camera. */
export function CopyRunning({ card, progress }: { card: DayCard; progress: CopyProgress }) {
  const { t, tPlural, locale } = useTranslation()
  const now = useEachSecond()
  const { id, files, bytes, readyAt, isPaused, drives } = progress
  const standsStill = useStandsStill(progress, now)
  const earlier = useEarlierCard(progress)
  /** What is being written ends first, unless its drive hangs. */
  const [isStopping, setIsStopping] = useState(false)
  return (
    <section className="ui-card copy-running">
      <CardHead
        card={card}
        fact={
          earlier
            ? t('dataManagement.copy.after', 'Begins when {card} is done', { card: earlier })
            : files === null
              ? t('dataManagement.copy.counting', 'Counting files')
              : `${tPlural('dataManagement.fileCount', files, { one: '{count} file', other: '{count} files' })}, ${formatFileSize(bytes, locale)}`
        }
      >
        <p className="when" role="timer">
          {isPaused ? (
            <b>{t('dataManagement.copy.paused', 'Paused')}</b>
          ) : (
            readyAt !== null && (
              <>
                <span className="caps">{t('dataManagement.copy.readyAt', 'Card ready at')}</span>
                <b>{clockTime(readyAt)}</b>
              </>
            )
          )}
        </p>
      </CardHead>
      <CopyLanes progress={progress} now={now} />
      <footer>
        <span className="line grow">
          {standsStill ? <TriangleAlert className="warn" /> : <Info />}
          {standsStill
            ? t(
                'dataManagement.copy.still',
                'Card or drive no longer answers. Pull its cable and plug it in again, or cancel: what is copied stays.',
              )
            : drives.some(({ awaits }) => awaits)
              ? t(
                  'dataManagement.copy.replug',
                  'So every file comes from the drive, not from the computer’s memory.',
                )
              : t(
                  'dataManagement.copy.leave',
                  'Leave the card and the drives plugged in. You can go on working in Kelvora.',
                )}
        </span>
        <Button icon={isPaused ? Play : Pause} onClick={() => (isPaused ? resumeCopy(id) : pauseCopy(id))}>
          {isPaused ? t('dataManagement.copy.resume', 'Go on') : t('dataManagement.copy.pause', 'Pause')}
        </Button>
        <Button
          variant="quiet"
          icon={X}
          busy={isStopping}
          onClick={() => {
            setIsStopping(true)
            cancelCopy(id)
          }}
        >
          {isStopping ? t('dataManagement.copy.stopping', 'Stopping') : t('ui.cancel', 'Cancel')}
        </Button>
      </footer>
    </section>
  )
}
