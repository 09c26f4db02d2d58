/*
 * Shows a copy from its record rather than from live progress: a heading with a sentence, the
 * drives, the recorded issues and whatever buttons the caller passes in. The card's standing
 * steers it: a busy card keeps its own mark and label and may get a progress bar, while other
 * standings become a verdict with a mark and title. The age of the news is added when a busy copy
 * has gone silent or this device is offline.
 */
import { isReportedCopy } from '@common/sourceLabel'
import type { ReactNode } from 'react'
import { otherIssues } from '@/core/data-management'
import type { Offload } from '@/data/records/offloads'
import { useTranslation } from '@/i18n'
import { ProgressBar } from '@/shared/components'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { formatFileSize } from '@/shared/utils/fileSize'
import { CardMark } from '../cards/CardMark'
import { standingWord } from '../cards/StandingMark'
import { lastNews } from '../cards/silentCopy'
import type { CardWithState } from '../cards/useDayCards'
import { VerdictMark } from './CopyResult'
import { DriveStanding } from './DriveStanding'
import type { NamedDrive } from './drivesOfCard'
import { RecordedIssues } from './RecordedIssues'
import { useVerdictTitle, verdictOfStanding } from './verdictTitle'

interface RecordedCopyProps {
  current: CardWithState
  /**
   * Passed beside the card, where it is optional, because the caller has already made sure that
   * there is one.
   */
  offload: Offload
  drives: readonly NamedDrive[]
  /** Nothing was heard of it for a while. */
  isSilent: boolean
  /** Buttons below the result. */
  children?: ReactNode
}

/** A copy of another device, or of an earlier time, as its record tells it. */
export function RecordedCopy({ current, offload, drives, isSilent, children }: RecordedCopyProps) {
  const { t, locale } = useTranslation()
  const titleOf = useVerdictTitle()
  /** Without a network nobody hears that a drive broke since. */
  const isOnline = useOnlineStatus()
  const { card, standing, copyCount } = current
  const { bytesCopied, totalBytes } = offload
  const isBusy = standing === 'busy'
  // Decided by the id alone; it changes both the sentence and which drives are listed.
  const isReported = isReportedCopy(offload.id)
  const verdict = verdictOfStanding(standing)
  // The first match wins, so the order counts. A reported copy with a single-copy verdict has to
  // be caught before its standing is put into words, or the advice to check the verification
  // elsewhere would be lost.
  const sentence = () => {
    // A total of 0 gives no share to show: the sentence falls back to the word for the standing,
    // and the same test keeps the bar below from dividing by zero.
    if (isBusy && totalBytes > 0) {
      return t('dataManagement.copy.writing', 'Copying, {done} of {all}', {
        done: formatFileSize(bytesCopied, locale),
        all: formatFileSize(totalBytes, locale),
      })
    }
    if (isReported && verdict === 'one-copy') {
      return t(
        'offshoot.copiedText',
        'Offshoot reports this. See there whether every file was verified before you format the card.',
      )
    }
    if (standing === 'same-files') {
      return t(
        'dataManagement.result.sameFiles',
        'If {card} is another card, it isn’t copied yet. Plug it in and choose it.',
        { card: card.cardLabel },
      )
    }
    return standing === 'safe'
      ? t('dataManagement.result.safe', 'Every file is on {count} drives and reads back equal.', {
          count: copyCount,
        })
      : standingWord(t, standing)
  }
  return (
    <section className="ui-card copy-result">
      <div className="verdict">
        {isBusy ? <CardMark card={card} size="lg" /> : <VerdictMark verdict={verdict} />}
        <h2>{isBusy ? card.cardLabel : titleOf(verdict, current)}</h2>
        <p>{sentence()}</p>
      </div>
      {((isBusy && isSilent) || !isOnline) && <p className="secondary">{lastNews(t, offload)}</p>}
      {isBusy && totalBytes > 0 && (
        <ProgressBar value={bytesCopied / totalBytes} label={t('dataManagement.card.busy', 'Copying')} />
      )}
      <ul className="facts">
        {drives.map(({ handleId, label }) => {
          // A drive without an entry counts as 'none'. It is still listed for an ordinary copy,
          // but left out for a reported one.
          const state = current.drives.get(handleId) ?? 'none'
          // Which drives it chose, another application tells at the end.
          if (isReported && state === 'none') return null
          return <DriveStanding key={handleId} label={label} state={state} />
        })}
      </ul>
      <RecordedIssues issues={otherIssues(offload)} />
      {children && <footer>{children}</footer>}
    </section>
  )
}
