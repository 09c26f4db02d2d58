import { drivingLeadMinutes } from '@/data/agenda'
import type { Translate } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'

interface ReminderToggleProps {
  idPrefix: string
  enabled: boolean
  leadMinutes: number
  onEnabledChange: (enabled: boolean) => void
  onLeadMinutesChange: (minutes: number) => void
  statusOnText: string
  statusOffText: string
  hintText: string
  leadLabelText: string
  toggleAriaText: string
  t: Translate
}

const leadText = (minutes: number, t: Translate): string =>
  new Map([
    [30, t('drivingMode.lead.halfHour', '30 minutes')],
    [60, t('drivingMode.lead.hour', '1 hour')],
    [120, t('drivingMode.lead.twoHours', '2 hours')],
    [1440, t('drivingMode.lead.day', '1 day')],
  ]).get(minutes) ?? ''

/** Switches a kind of reminder on or off, and sets how long ahead it comes. */
export function ReminderToggle({
  idPrefix,
  enabled,
  leadMinutes,
  onEnabledChange,
  onLeadMinutesChange,
  statusOnText,
  statusOffText,
  hintText,
  leadLabelText,
  toggleAriaText,
  t,
}: ReminderToggleProps) {
  const leadId = `${idPrefix}-lead`
  return (
    <div className="drive-reminder">
      <div className="line">
        <div className="grow">
          <b>{enabled ? statusOnText : statusOffText}</b>
          <p className="secondary">{hintText}</p>
        </div>
        <ToggleSwitch
          id={`${idPrefix}-enabled`}
          aria-label={toggleAriaText}
          checked={enabled}
          onChange={() => onEnabledChange(!enabled)}
        />
      </div>
      {enabled && (
        <label htmlFor={leadId} className="line">
          <span className="grow">{leadLabelText}</span>
          {/* The phone's own list of choices is the easiest to hit. */}
          <select
            id={leadId}
            className="ui-field"
            value={leadMinutes}
            onChange={({ target }) => onLeadMinutesChange(Number(target.value))}
          >
            {drivingLeadMinutes.map((minutes) => (
              <option key={minutes} value={minutes}>
                {leadText(minutes, t)}
              </option>
            ))}
          </select>
        </label>
      )}
    </div>
  )
}
