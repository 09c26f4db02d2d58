/*
 * Shows warnings and typed notes as one strip of badges, or nothing when there is neither and the
 * day is not wholly indoors. Notes are split around the warnings: the important ones stand before
 * them in the error tone, the rest after them. The warnings keep the order in which the caller
 * passes them.
 */
import { type BriefWarning, warningText } from '@/data/day-briefs'
import type { BriefNote } from '@/data/records/project-sections/shootDayBriefs'
import type { Translate } from '@/i18n'
import { Badge } from '@/shared/components'
import './BriefWarningsStrip.css'

interface BriefWarningsStripProps {
  t: Translate
  warnings: readonly BriefWarning[]
  customInfos: readonly BriefNote[]
  /** Every place is indoors. */
  indoorOnly: boolean
}

/** What to think of before leaving the house, the most urgent first. */
export function BriefWarningsStrip({ t, warnings, customInfos, indoorOnly }: BriefWarningsStripProps) {
  // Blank notes go before the check for emptiness, so a single note of "  " does not leave an
  // empty strip behind.
  const notes = customInfos.filter(({ text }) => text?.trim())
  if (!warnings.length && !notes.length && !indoorOnly) return null
  return (
    <div className="brief-warnings" data-testid="brief-warnings-strip">
      {indoorOnly && <Badge tone="info">{warningText({ id: 'indoorDay', severity: 'info' }, t)}</Badge>}
      {notes
        .filter(({ important }) => important)
        .map(({ id, text }) => (
          <Badge key={id} tone="error">
            {text}
          </Badge>
        ))}
      {warnings.map((warning) => (
        <Badge key={warning.id} tone={warning.severity === 'warn' ? 'warning' : 'info'}>
          {warningText(warning, t)}
        </Badge>
      ))}
      {notes
        .filter(({ important }) => !important)
        .map(({ id, text }) => (
          <Badge key={id}>{text}</Badge>
        ))}
    </div>
  )
}
