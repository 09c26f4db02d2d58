import { pickNightWindow } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { TimeInput } from '@/shared/components'
import type { SectionProps } from './ProjectSection'

/** Asks from when to when the night surcharge is paid. */
export function NightFields({ form: sheet }: SectionProps) {
  const { t } = useTranslation()
  const { form, ownAgreement, setConditions } = sheet
  const night = form.conditions?.nightWindow ?? pickNightWindow(ownAgreement?.nightWindow)
  return (
    <div className="two">
      <TimeInput
        label={t('timeTracking.project.nightFrom', 'Night from')}
        value={night.start}
        onChange={(start) => setConditions({ nightWindow: { ...night, start } })}
      />
      <TimeInput
        label={t('timeTracking.project.nightTo', 'Night until')}
        value={night.end}
        onChange={(end) => setConditions({ nightWindow: { ...night, end } })}
      />
    </div>
  )
}
