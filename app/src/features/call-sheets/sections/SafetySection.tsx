/*
 * Lists the known hazards with a checkbox each and asks for a countermeasure where one is ticked.
 * The list comes from the shared hazards, and the sheet stores the answers by hazard, so one
 * without an entry shows as unticked.
 */
import { hazardLabel, hazards } from '@/data/call-sheets'
import { useTranslation } from '@/i18n'
import { Checkbox, TextField } from '@/shared/components'
import type { SectionProps } from './sectionProps'
import './SafetySection.css'

/** What could hurt somebody that day, and what is done about it. */
export function SafetySection({ sheet, editSheet }: SectionProps) {
  const { t } = useTranslation()
  // Used for display alone; writing starts again from the current sheet.
  const assessment = sheet.safetyAssessment ?? {}
  return (
    <div className="sheet-hazards">
      {hazards.map((hazard) => {
        const { present = false, mitigation = '' } = assessment[hazard] ?? {}
        const label = hazardLabel(hazard, t)
        // Merges the given fields into one hazard and keeps the rest. Unticking { present: true,
        // mitigation: "Mats" } leaves { present: false, mitigation: "Mats" }, so the text is back
        // when the box is ticked again. Typing also passes a field name, such as safety. followed
        // by the hazard; ticking passes none.
        const set = (fields: { present?: boolean; mitigation?: string }, field?: string) =>
          editSheet(
            (current) => ({
              ...current,
              safetyAssessment: {
                ...current.safetyAssessment,
                [hazard]: { ...current.safetyAssessment?.[hazard], ...fields },
              },
            }),
            { field },
          )
        return (
          <div key={hazard} className="hazard">
            <Checkbox checked={present} onChange={(next) => set({ present: next })}>
              {label}
            </Checkbox>
            {present && (
              <TextField
                aria-label={t('callSheet.safety.mitigation', 'What is done: {hazard}', { hazard: label })}
                placeholder={t('callSheet.safety.mitigationShort', 'What is done about it')}
                value={mitigation}
                onChange={(next) => set({ mitigation: next }, `safety.${hazard}`)}
                autoComplete="off"
              />
            )}
          </div>
        )
      })}
    </div>
  )
}
