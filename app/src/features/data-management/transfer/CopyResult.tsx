import { Camera, HardDrive, OctagonAlert, RotateCcw, TriangleAlert } from 'lucide-react'
import { continueCopy, rereadCopies } from '@/core/data-management'
import { type CardVerdict, type CopyProgress, verdictOf } from '@/data/offloads'
import type { DayCard } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button, StatusMark } from '@/shared/components'
import { formatFileSize } from '@/shared/utils/fileSize'
import { clockTime } from './copyTimes'
import { ProblemTable } from './ProblemTable'
import { comfortOf, reasonOf } from './resultTexts'
import { useVerdictTitle } from './verdictTitle'
import './CopyResult.css'

export function VerdictMark({ verdict }: { verdict: CardVerdict }) {
  return (
    <span className={`verdict-mark is-${verdict}`} aria-hidden="true">
      {verdict === 'safe' ? (
        <StatusMark level="full" />
      ) : verdict === 'one-copy' ? (
        <TriangleAlert />
      ) : (
        <OctagonAlert />
      )}
    </span>
  )
}

interface CopyResultProps {
  card: DayCard
  progress: CopyProgress
  /** Another drive, or another card: back to where both are chosen. */
  onChoose: () => void
  /** The next card of the day that waits; nothing when this was the last. */
  onNext: (() => void) | undefined
  onFailed: (error: unknown) => void
}

/** May the card be formatted? Read across a camera cart. */
export function CopyResult({ card, progress, onChoose, onNext, onFailed }: CopyResultProps) {
  const words = useTranslation()
  const { t, tPlural, locale } = words
  const titleOf = useVerdictTitle()
  const { id, files, bytes, drives, problems, stop } = progress
  const verdict = verdictOf(progress) ?? 'unsafe'
  const isBad = verdict === 'unsafe'
  const needsOther = stop === 'no-files' || stop === 'same-place'
  return (
    <section className="ui-card copy-result" aria-live="polite">
      <div className="verdict">
        <VerdictMark verdict={verdict} />
        <h2>{titleOf(verdict, card.cardLabel)}</h2>
        <p>
          {isBad
            ? reasonOf(words, progress)
            : verdict === 'safe'
              ? t('dataManagement.result.safe', 'Every file is on {count} drives and reads back equal.', {
                  count: drives.length,
                })
              : t(
                  'dataManagement.result.oneCopy',
                  'Every file is on {drive} and reads back equal. Copy {card} to a second drive before you format it.',
                  { drive: drives[0]?.label ?? '', card: card.cardLabel },
                )}
        </p>
      </div>
      {problems.length > 0 && <ProblemTable progress={progress} />}
      <ul className="facts">
        {(!isBad || !problems.length) &&
          drives.map(({ root, label, readyAt, verified, wasUnplugged, status }) => (
            <li key={root}>
              <HardDrive />
              <div className="grow">
                <b>{label}</b>
                {status === 'completed' && readyAt !== null && (
                  <p className="muted">
                    {t('dataManagement.copy.readBackAt', 'Read back at {time}', { time: clockTime(readyAt) })}
                    {', '}
                    {wasUnplugged
                      ? t('dataManagement.result.ejected', 'after it was ejected')
                      : t('dataManagement.result.notEjected', 'not ejected')}
                  </p>
                )}
              </div>
              <span>
                {t('dataManagement.result.of', '{done} of {all}', { done: verified, all: files ?? '–' })}
              </span>
            </li>
          ))}
        {files !== null && (
          <li>
            <Camera />
            <div className="grow">
              <b>{t('dataManagement.result.compare', 'Compare with the camera')}</b>
              <p className="muted">
                {t('dataManagement.result.hidden', 'Files that the computer hides aren’t counted')}
              </p>
            </div>
            <span>
              {tPlural('dataManagement.fileCount', files, { one: '{count} file', other: '{count} files' })},{' '}
              {formatFileSize(bytes, locale)}
            </span>
          </li>
        )}
      </ul>
      <footer>
        {isBad ? (
          <>
            <span className="grow secondary">{comfortOf(words, progress)}</span>
            <Button onClick={onChoose}>{t('dataManagement.choose.again', 'Choose card and drives')}</Button>
            {!needsOther && stop !== 'elsewhere' && (
              <Button
                variant="primary"
                icon={RotateCcw}
                onClick={() => void continueCopy(id).catch(onFailed)}
              >
                {stop || !problems.length
                  ? t('dataManagement.copy.resume', 'Go on')
                  : problems.length === 1
                    ? t('dataManagement.result.tryOne', 'Try it again')
                    : t('dataManagement.result.tryAll', 'Try these again')}
              </Button>
            )}
          </>
        ) : (
          <>
            <Button variant="quiet" onClick={() => void rereadCopies(id).catch(onFailed)}>
              {t('dataManagement.result.replug', 'Plug in again and verify')}
            </Button>
            <span className="grow" />
            {verdict === 'one-copy' && (
              <Button variant={onNext ? 'default' : 'primary'} onClick={onChoose}>
                {t('dataManagement.result.second', 'Copy to a second drive')}
              </Button>
            )}
            {onNext && (
              <Button variant="primary" onClick={onNext}>
                {t('dataManagement.result.next', 'Next card')}
              </Button>
            )}
          </>
        )}
      </footer>
    </section>
  )
}
