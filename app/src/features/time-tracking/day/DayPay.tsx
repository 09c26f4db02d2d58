/*
 * Heads the day with its date and pay, then shows the times, the net hours against the agreed
 * limit and any warnings. A day without a computed entry still gets its heading and a sum of 0.
 * Deleting is offered only for an existing entry in an unlocked week.
 */
import { TriangleAlert } from 'lucide-react'
import type { Agreement } from '@/data/records/customAgreements'
import { isComputed } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { DeleteButton, Scale } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { removeDay } from '../dayEdits'
import { useCurrencySign, useFigures } from '../useFigures'
import type { DayProps } from './DayFields'
import { useDayWarnings } from './useDayWarnings'
import './DayPay.css'

interface DayPayProps extends DayProps {
  /**
   * Null where no agreement applies; the hours then stand alone, without limit or scale.
   */
  agreement: Agreement | null
  /**
   * Hides the delete button only; the numbers stay visible.
   */
  isLocked: boolean
}

/** The one number that matters of a day, and how near it came to the longest one allowed. */
export function DayPay({ sheet, agreement, day, entry, isLocked }: DayPayProps) {
  const { t } = useTranslation()
  const { hours, limit: limitText, money } = useFigures()
  const formats = useDayFormats()
  const currency = useCurrencySign(sheet)
  const warnings = useDayWarnings(sheet, agreement, entry)
  // Gives access to sums and hours only where they were worked out. The line of times needs call
  // and wrap as well, so a day with just one of them shows no span.
  const computed = entry && isComputed(entry) ? entry : null
  const { callTime, wrapTime } = entry ?? {}
  // Missing or 0 means no limit. The scale below runs at least two hours past it and grows for
  // longer days: with a limit of 12, a day of 10 hours is drawn on a scale to 14, one of 15.25
  // hours on a scale to 16, so the value does not run off its end.
  const limit = agreement?.maxDailyHours
  return (
    <div className="day-pay">
      <div className="line">
        <h2 className="grow">{formats.wholeDay(day)}</h2>
        {entry && !isLocked && (
          <DeleteButton
            label={t('timeTracking.day.delete', 'Delete day')}
            onDelete={() => removeDay(t, entry)}
          />
        )}
      </div>
      <p className="sum">
        {money(computed?.totalEarnings ?? 0)} <small>{currency}</small>
      </p>
      {computed && callTime && wrapTime && (
        <p className="line secondary">
          <span className="grow">
            {callTime} – {wrapTime}
            {computed.breakMinutes > 0 &&
              t('timeTracking.day.less', ', less {minutes} min', { minutes: computed.breakMinutes })}
          </span>
          <b>
            {limit
              ? t('timeTracking.day.ofLimit', '{hours} of {limit} h', {
                  hours: hours(computed.netHours),
                  limit: limitText(limit),
                })
              : `${hours(computed.netHours)} h`}
          </b>
        </p>
      )}
      {computed && computed.netHours > 0 && limit && (
        <Scale
          value={computed.netHours}
          limit={limit}
          near={agreement?.standardDailyHours}
          max={Math.max(limit + 2, Math.ceil(computed.netHours))}
          unit="h"
        />
      )}
      {warnings.map((warning) => (
        <p key={warning} className="line warn">
          <TriangleAlert />
          {warning}
        </p>
      ))}
    </div>
  )
}
