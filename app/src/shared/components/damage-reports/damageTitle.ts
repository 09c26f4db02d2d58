import { damageTypeName } from '@/data/damage-reports'
import type { DamageReport } from '@/data/records/damageReports'
import type { Translate } from '@/i18n'

/** What happened to which gear: "Damaged: Skerra 7". */
export function damageTitle(
  t: Translate,
  { affected_items = [], damage_type, description = '' }: DamageReport,
  nameOf: (gearId: string) => string | undefined,
): string {
  const names = affected_items.flatMap((id) => nameOf(id) || [])
  const what = names.join(', ') || description.trim().split('\n')[0]
  return [damageTypeName(t, damage_type), what].filter(Boolean).join(': ')
}
