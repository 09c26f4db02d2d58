import { Link } from 'react-router'
import { reportBeforeReturn } from '@/core/damage-reports'
import { useRecord, useRecords } from '@/core/records'
import type { ReturnRow } from '@/data/checklists'
import { damageStatusName, reportIdOfRow } from '@/data/damage-reports'
import { itemIdsSince } from '@/data/owned-gear'
import { damageReports } from '@/data/records/damageReports'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'

interface DamageLinkProps {
  projectId: string
  row: ReturnRow
  condition: 'missing' | 'damaged'
  /** Who gets it back. */
  owner: string
}

/** Of some units out of many, nobody knows the serial numbers here. */
const aboutLent = ({ name, quantity, item: { serial_numbers: serials = [] } }: ReturnRow, owner: string) =>
  [
    quantity > 1 ? `${formatQuantity(quantity)}× ${name}` : name,
    ...(serials.length > quantity ? [] : serials),
    owner,
  ]
    .filter(Boolean)
    .join(', ')

/** Leads to the report of what came back broken or not at all, and begins one where there is none. */
export function DamageLink({ projectId, row, condition, owner }: DamageLinkProps) {
  const { t } = useTranslation()
  const id = reportIdOfRow(projectId, row.id)
  const reports = useRecords(damageReports)
  const own = useRecord(ownedGear, row.list === 'owned' ? row.id : '')
  const report =
    reports.find((known) => known.id === id) ??
    reportBeforeReturn(projectId, { gearId: row.id, condition, count: row.quantity })
  if (report) {
    return (
      <Link to={`/damage-reports/${report.id}`}>
        {t('damageReports.one', 'Damage report')}: {damageStatusName(t, report.status)}
      </Link>
    )
  }
  const query = new URLSearchParams({
    id,
    project: projectId,
    type: condition === 'missing' ? 'lost' : 'damaged',
    // Reports refer to own gear alone. What others have lent is named in words.
    ...(!own && { about: aboutLent(row, owner) }),
  })
  for (const item of own ? itemIdsSince(own, projectId) : []) query.append('item', item)
  return <Link to={`/damage-reports/new?${query}`}>{t('damageReports.report', 'Report damage')}</Link>
}
