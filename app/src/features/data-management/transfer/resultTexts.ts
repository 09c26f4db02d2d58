/*
 * Puts the outcome of a copy into translated sentences: why it stopped or failed, what is still
 * whole, and why it could not begin. Live progress carries typed codes that go straight to the
 * switches, while records and thrown errors carry loose strings that are first matched against the
 * sets below. Many codes have two wordings, one for the whole card and one that names a drive, and
 * the callers pick by whether a drive is known.
 */
import type { CopyProgress, CopyStop, ProblemKind } from '@/data/offloads'
import { type Translate, useTranslation } from '@/i18n'

type Words = Pick<ReturnType<typeof useTranslation>, 't' | 'tPlural'>

/**
 * Stops that have a sentence without a drive's name. The set takes any string, so that unchecked
 * codes can be looked up, while 'satisfies' still rejects an entry that is no CopyStop.
 */
const cardStops = new Set<string>([
  ...(['no-files', 'card-gone', 'other-card', 'same-place'] satisfies CopyStop[]),
  ...(['no-permission', 'interrupted', 'elsewhere', 'failed'] satisfies CopyStop[]),
])
/**
 * 'same-place', 'no-permission' and 'failed' are in both sets; issueWord prefers this one when a
 * drive is named.
 */
const driveStops = new Set<string>([
  ...([
    'drive-gone',
    'drive-full',
    'drive-locked',
    'same-place',
    'no-permission',
    'failed',
  ] satisfies CopyStop[]),
])
/**
 * A kind that is absent here is shown by issueWord as its raw code. The type check catches a wrong
 * entry, but not a forgotten one.
 */
const problemKinds = new Set<string>([
  ...(['exists', 'differs', 'missing', 'unreadable', 'name-too-long', 'not-written'] satisfies ProblemKind[]),
])

/** What stopped the whole card. */
function cardStop(t: Translate, stop: CopyStop): string {
  // There is no default on purpose of the types: under strict null checks a new CopyStop without a
  // case fails to compile.
  switch (stop) {
    case 'no-files':
      return t('dataManagement.stop.noFiles', 'There are no files on it. Is it the right card?')
    case 'card-gone':
      return t('dataManagement.stop.cardGone', 'The card was unplugged. Plug it in and go on.')
    case 'other-card':
      return t(
        'dataManagement.stop.otherCard',
        'Another card is in the reader now. Put this one back and go on.',
      )
    case 'same-place':
      return t('dataManagement.stop.samePlace', 'Card and drive are the same place. Choose another drive.')
    case 'no-permission':
      return t(
        'dataManagement.stop.noPermission',
        'The browser was not allowed to read the card or write to a drive.',
      )
    case 'interrupted':
      return t(
        'dataManagement.stop.interrupted',
        'The page was closed while it copied. It goes on where it stopped.',
      )
    case 'elsewhere':
      return t('dataManagement.stop.elsewhere', 'Another window of Kelvora copies this card.')
    // These stops concern a drive, but none is known here, so they share the general sentence.
    case 'drive-gone':
    case 'drive-full':
    case 'drive-locked':
    case 'failed':
      return t('dataManagement.stop.failed', 'The copy broke off.')
  }
}

function driveStop(t: Translate, stop: CopyStop, drive: string): string {
  switch (stop) {
    case 'drive-gone':
      return t('dataManagement.stop.driveGone', '{drive} was unplugged.', { drive })
    case 'drive-full':
      return t('dataManagement.stop.driveFull', '{drive} is full.', { drive })
    case 'drive-locked':
      return t('dataManagement.stop.driveLocked', 'Nothing can be written to {drive}. Is it locked?', {
        drive,
      })
    case 'same-place':
      return t(
        'dataManagement.stop.driveSame',
        '{drive} is the card itself, or another drive of this copy.',
        {
          drive,
        },
      )
    case 'no-permission':
      return t('dataManagement.stop.drivePermission', 'The browser may not write to {drive}.', { drive })
    // Takes 'failed' and also the stops that belong to the card, such as 'interrupted', so that a
    // named drive always gets a sentence.
    default:
      return t('dataManagement.stop.driveFailed', '{drive} is not complete.', { drive })
  }
}

/** Words for an issue in a record: an outside application has words of its own. */
export function issueWord(t: Translate, kind: string, drive: string | undefined): string {
  // Gives "Archive: Differs" with a drive and "Differs" without one, as the filter drops an empty
  // part.
  if (problemKinds.has(kind)) return [drive, problemWord(t, kind as ProblemKind)].filter(Boolean).join(': ')
  // With a drive, 'no-permission' names the drive that may not be written to; without one it falls
  // through to the sentence about card and drives.
  if (drive && driveStops.has(kind)) return driveStop(t, kind as CopyStop, drive)
  // A code that no set knows, as from an outside application, is shown as it stands, after the
  // drive if there is one.
  return cardStops.has(kind) ? cardStop(t, kind as CopyStop) : [drive, kind].filter(Boolean).join(': ')
}

export function problemWord(t: Translate, kind: ProblemKind): string {
  switch (kind) {
    case 'exists':
      return t('dataManagement.problem.exists', 'Another file is there')
    case 'differs':
      return t('dataManagement.problem.differs', 'Differs')
    case 'missing':
      return t('dataManagement.problem.missing', 'Missing')
    case 'unreadable':
      return t('dataManagement.problem.unreadable', 'The card can’t be read')
    case 'name-too-long':
      return t('dataManagement.problem.nameTooLong', 'Name too long')
    case 'not-written':
      return t('dataManagement.problem.notWritten', 'Not written')
  }
}

/** Why a card must not be formatted, the worst first. */
export function reasonOf(
  { t, tPlural }: Words,
  { status, stop, drives, problems, files }: CopyProgress,
): string {
  // A stop of the whole copy comes first, as it outranks whatever single drives or files report.
  if (stop) return cardStop(t, stop)
  // Canceled after all was read back: each drive has verified the full number of files. The total
  // must be more than 0, or drives with 0 verified of 0 files would pass as equal.
  if (status === 'cancelled' && files && drives.every(({ verified }) => verified === files)) {
    return t(
      'dataManagement.stop.verifyingCancelled',
      'Verifying was canceled. Before that, every file was equal.',
    )
  }
  if (status === 'cancelled') return t('dataManagement.stop.cancelled', 'The copy was canceled.')
  // One sentence for each stopped drive, in the order of the drives.
  const stopped = drives.flatMap((drive) => (drive.stop ? [driveStop(t, drive.stop, drive.label)] : []))
  // Every drive lacks what the card doesn't give: that is no fault of the drives.
  const unreadable = new Set(problems.flatMap(({ kind, path }) => (kind === 'unreadable' ? path : [])))
  // The set counts a path once, however many drives report it: a.mov missing on two drives is one
  // damaged file. Other kinds of problems are not mentioned in this case, but stopped drives are.
  if (unreadable.size) {
    const damaged = tPlural('dataManagement.result.damaged', unreadable.size, {
      one: 'One file on the card can’t be read.',
      other: '{count} files on the card can’t be read.',
    })
    return [damaged, ...stopped].join(' ')
  }
  if (stopped.length) return stopped.join(' ')
  // The drive with the most problems speaks for all. With 0 on Shuttle and 1 on Archive, Archive
  // is named; on a tie the earlier drive stays first, because the sort is stable.
  const [worst] = drives
    .map(({ root, label }) => {
      const own = problems.filter(({ drive }) => drive === root)
      return { label, count: own.length, isRefused: own.every(({ kind }) => kind === 'not-written') }
    })
    .sort((a, b) => b.count - a.count)
  // The count has to be tested too, since 'every' is true for a drive without any problems. A
  // single problem of another kind is enough to use the sentence about differing files instead.
  if (worst?.count && worst.isRefused) {
    return tPlural(
      'dataManagement.result.refused',
      worst.count,
      {
        one: '{count} of {all} files could not be written to {drive}. Is it full?',
        other: '{count} of {all} files could not be written to {drive}. Is it full?',
      },
      { all: files ?? 0, drive: worst.label },
    )
  }
  // Without a stop, a cancellation or a problem to blame, only the general sentence is left.
  return worst?.count
    ? tPlural(
        'dataManagement.result.differs',
        worst.count,
        {
          one: '{count} of {all} files on {drive} differs from the card.',
          other: '{count} of {all} files on {drive} differ from the card.',
        },
        { all: files ?? 0, drive: worst.label },
      )
    : t('dataManagement.stop.failed', 'The copy broke off.')
}

/** What is safe all the same. */
export function comfortOf({ t }: Words, { drives, files, problems }: CopyProgress): string {
  // Finished alone is not enough: a drive with 8 of 9 files verified is not named as having every
  // file.
  const whole = drives.filter(({ status, verified }) => status === 'completed' && verified === files)
  if (whole.length) {
    return t('dataManagement.result.safeOn', 'Nothing is lost: the card and {drives} have every file.', {
      drives: whole.map(({ label }) => label).join(', '),
    })
  }
  // An unreadable file rules out the claim that the card has everything, so the advice is to keep
  // it unchanged.
  return problems.some(({ kind }) => kind === 'unreadable')
    ? t(
        'dataManagement.result.unreadable',
        'Keep the card as it is. A card reader of another kind may still read it.',
      )
    : t('dataManagement.result.cardHasAll', 'Nothing is lost: the card has every file.')
}

/** Why a copy didn't begin. */
export function useStopText(): (error: unknown) => string {
  const { t } = useTranslation()
  return (error) => {
    const { stop, message } = error as { stop?: CopyStop; message?: string }
    // A known stop code wins over the message. A stop that is known for drives alone, such as
    // 'drive-full', falls through to the texts below.
    if (stop && cardStops.has(stop)) return cardStop(t, stop as CopyStop)
    // The outdated shell is recognised by these words in the error's message, so a change to that
    // wording would lead to the general text.
    return message?.includes('Mac app')
      ? t(
          'dataManagement.stop.oldShell',
          'The Mac app is out of date for this feature — please update Kelvora.',
        )
      : t(
          'dataManagement.stop.notStarted',
          'The copy could not begin. Are the card and the drives plugged in?',
        )
  }
}
