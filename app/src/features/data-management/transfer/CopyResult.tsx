/*
 * Shows how a copy ended and what to do next. Two judgements meet here: whether this copy is
 * whole, taken from its progress, and how the card stands with all its copies, taken from the
 * current state. A fault in this copy makes the verdict unsafe by itself; otherwise the standing
 * decides. The verdict then selects the title, the sentence, the rows and the buttons of the
 * footer.
 */
import { Camera, HardDrive, OctagonAlert, RotateCcw, TriangleAlert } from 'lucide-react'
import { continueCopy, rereadCopies } from '@/core/data-management'
import { type CardVerdict, type CopyProgress, type ProblemKind, verdictOf } from '@/data/offloads'
import { useTranslation } from '@/i18n'
import { Button, StatusMark } from '@/shared/components'
import { formatFileSize } from '@/shared/utils/fileSize'
import { standingWord } from '../cards/StandingMark'
import type { CardWithState } from '../cards/useDayCards'
import { clockTime } from './copyTimes'
import { DriveStanding } from './DriveStanding'
import type { NamedDrive } from './drivesOfCard'
import { ProblemTable } from './ProblemTable'
import { comfortOf, reasonOf } from './resultTexts'
import { useVerdictTitle, verdictOfStanding } from './verdictTitle'
import './CopyResult.css'

/**
 * The large icon of the verdict. It is hidden from screen readers, as the title next to it says
 * the same in words. Whatever is neither safe nor one-copy gets the alarm sign.
 */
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

/** Faults of files that lay on the drive once. */
const driveFaults = new Set<ProblemKind>(['differs', 'missing'])

interface CopyResultProps {
  current: CardWithState
  drives: readonly NamedDrive[]
  progress: CopyProgress
  /** Another drive, or another card: back to where both are chosen. */
  onChoose: () => void
  /** The next card of the day that waits; nothing when this was the last. */
  onNext: (() => void) | undefined
  onFailed: (error: unknown) => void
}

/** May the card be formatted? Read across a camera cart. This copy and all others of the card answer together. */
export function CopyResult({
  current,
  drives: known,
  progress,
  onChoose,
  onNext,
  onFailed,
}: CopyResultProps) {
  const words = useTranslation()
  const { t, tPlural, locale } = words
  const titleOf = useVerdictTitle()
  const { id, files, bytes, drives, problems, stop } = progress
  const { card, standing, drives: states, copyCount } = current
  // A copy without a verdict counts as unsafe, so nothing unfinished can pass for whole.
  const isWhole = (verdictOf(progress) ?? 'unsafe') !== 'unsafe'
  // Even a whole copy can end up unsafe here, when the standing of the card is bad because of a
  // copy on another drive.
  const verdict = isWhole ? verdictOfStanding(standing) : 'unsafe'
  const isBad = verdict === 'unsafe'
  const isOther = standing === 'same-files'
  // Cases where going on with this copy wouldn't help: it is whole already, its source had no
  // files, or source and destination are the same place. The button to go on is hidden then, and
  // choosing again remains.
  const needsOther = isWhole || stop === 'no-files' || stop === 'same-place'
  // Known drives that took no part in this copy. They may hold earlier copies of the card, which
  // count towards the verdict.
  const elsewhere = known.filter(({ handleId }) => drives.every(({ root }) => root !== handleId))
  // Goes from the nearest cause to the farthest: first faults of this copy, then bad or stopped
  // copies on other drives, then what holds for a card that is in order. If this copy is whole on
  // one drive and an older one on another was stopped, the text names that other drive.
  const sentence = () => {
    if (!isWhole) return reasonOf(words, progress)
    if (isBad) {
      const incomplete = elsewhere.filter(({ handleId }) => {
        const state = states.get(handleId)
        return state === 'bad' || state === 'stopped'
      })
      const sentences = incomplete.map(({ label }) =>
        t('dataManagement.stop.driveFailed', '{drive} is not complete.', { drive: label }),
      )
      // A drive that the production no longer has is known by nothing but its copy.
      return sentences.join(' ') || standingWord(t, standing)
    }
    if (verdict === 'safe') {
      return t('dataManagement.result.safe', 'Every file is on {count} drives and reads back equal.', {
        count: copyCount,
      })
    }
    // These files were found under another card as well, so the text has to leave open whether
    // this card was copied at all.
    if (isOther) {
      return t(
        'dataManagement.result.sameFiles',
        'If {card} is another card, it isn’t copied yet. Plug it in and choose it.',
        { card: card.cardLabel },
      )
    }
    // Names the first drive of this copy as the one that has the files.
    return t(
      'dataManagement.result.oneCopy',
      'Every file is on {drive} and reads back equal. Copy {card} to a second drive before you format it.',
      { drive: drives[0]?.label ?? '', card: card.cardLabel },
    )
  }
  // Used by both footers. After a bad result it appears only if the copy wasn't stopped and each
  // problem is a file that differs or is missing on the drive: one problem of another kind is
  // enough to hide it.
  const replug = (
    <Button variant="quiet" onClick={() => void rereadCopies(id).catch(onFailed)}>
      {t('dataManagement.result.replug', 'Plug in again and verify')}
    </Button>
  )
  // When the result is bad and there are problems, the table takes the place of the rows for this
  // copy's drives. The rows for drives elsewhere and the count to compare with the camera don't
  // depend on that.
  return (
    <section className="ui-card copy-result" aria-live="polite">
      <div className="verdict">
        <VerdictMark verdict={verdict} />
        <h2>{titleOf(verdict, current)}</h2>
        <p>{sentence()}</p>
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
        {elsewhere.map(({ handleId, label }) => {
          // A drive without an entry reads as 'none' and gets no row, so drives that never had
          // this card aren't listed.
          const state = states.get(handleId) ?? 'none'
          return state !== 'none' && <DriveStanding key={handleId} label={label} state={state} />
        })}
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
            {/* Where the card was formatted already, nothing else can tell whether the copy is whole. */}
            {!stop && problems.length > 0 && problems.every(({ kind }) => driveFaults.has(kind)) && replug}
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
            {replug}
            <span className="grow" />
            {/* Its camera may go on with a card that was copied at lunch. */}
            {verdict === 'safe' && (
              <Button variant="quiet" onClick={onChoose}>
                {t('dataManagement.choose.again', 'Choose card and drives')}
              </Button>
            )}
            {verdict === 'one-copy' && (
              <Button variant={onNext && !isOther ? 'default' : 'primary'} onClick={onChoose}>
                {isOther
                  ? t('dataManagement.choose.again', 'Choose card and drives')
                  : t('dataManagement.result.second', 'Copy to a second drive')}
              </Button>
            )}
            {onNext && (
              <Button variant={isOther ? 'default' : 'primary'} onClick={onNext}>
                {t('dataManagement.result.next', 'Next card')}
              </Button>
            )}
          </>
        )}
      </footer>
    </section>
  )
}
