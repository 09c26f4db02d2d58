import { Info, Pause, Play, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { cancelCopy, pauseCopy, resumeCopy } from '@/core/data-management'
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

/** A card on its way: when it can go back is what everybody asks. */
export function CopyRunning({ card, progress }: { card: DayCard; progress: CopyProgress }) {
  const { t, tPlural, locale } = useTranslation()
  const now = useEachSecond()
  const { id, files, bytes, readyAt, isPaused, drives } = progress
  return (
    <section className="ui-card copy-running">
      <CardHead
        card={card}
        fact={
          files === null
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
          <Info />
          {drives.some(({ awaits }) => awaits)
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
        <Button variant="quiet" icon={X} onClick={() => cancelCopy(id)}>
          {t('ui.cancel', 'Cancel')}
        </Button>
      </footer>
    </section>
  )
}
