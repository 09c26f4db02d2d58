import type { Translate } from '@/i18n'

/** What the form calls a part of a contract. */
export function contractFieldName(path: string, t: Translate): string {
  const names: Record<string, string> = {
    'producer.name': t('contracts.producer', 'Producer / Employer'),
    'contractor.name': t('contracts.contractor', 'Contractor / Freelancer'),
    'subject.projectName': t('contracts.production', 'Production'),
    'subject.position': t('contracts.position', 'Position'),
    'duration.startDate': t('contracts.startDate', 'Start Date'),
    'duration.endDate': t('contracts.endDate', 'End Date'),
    'compensation.lumpSumTotal': t('contracts.lumpSum', 'Lump sum'),
    'compensation.dayRate': t('contracts.dayRate', 'Day rate'),
    'duration.daySchedule': t('contracts.days', 'Days'),
  }
  return names[path] ?? path
}
