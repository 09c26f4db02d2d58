import type { CallSheetTemplate } from '@/data/records/preference-sections/callSheetTemplates'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'

/** What of a sheet fits any other project. */
export const templateOf = (sheet: CallSheet, name: string): CallSheetTemplate => ({
  id: generateId(),
  name,
  ...(sheet.pdfLanguage && { language: sheet.pdfLanguage }),
  enabledSections: { ...sheet.enabledSections },
  redactPersonalData: Boolean(sheet.redactPersonalData),
  departments: (sheet.schedule?.departmentCallTimes ?? []).flatMap(({ label }) => label?.trim() || []),
  createdAt: nowIso(),
})

/** Lays a new sheet out as a template says. Departments that the project has called before keep their times. */
export function laidOutBy(sheet: CallSheet, template: CallSheetTemplate): CallSheet {
  const { language, enabledSections, redactPersonalData, departments = [] } = template
  const known = sheet.schedule?.departmentCallTimes ?? []
  const isSame = (label: string) => (row: { label?: string }) =>
    row.label?.trim().toLowerCase() === label.toLowerCase()
  return {
    ...sheet,
    ...(language && { pdfLanguage: language }),
    ...(enabledSections && { enabledSections }),
    ...(redactPersonalData !== undefined && { redactPersonalData }),
    schedule: {
      ...sheet.schedule,
      departmentCallTimes: departments.map(
        (label) => known.find(isSame(label)) ?? { id: generateId(), label },
      ),
    },
  }
}
