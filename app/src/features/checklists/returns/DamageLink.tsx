import { Link } from 'react-router'
import { useRecord } from '@/core/records'
import type { ReturnRow } from '@/data/checklists'
import { damageStatusName, reportIdOfRow } from '@/data/damage-reports'
import { damageReports } from '@/data/records/damageReports'
import { useTranslation } from '@/i18n'

interface DamageLinkProps {
  projectId: string
  row: ReturnRow
  condition: 'missing' | 'damaged'
}

/** Leads to the report of what came back broken or not at all, and begins one where there is none. */
export function DamageLink({ projectId, row, condition }: DamageLinkProps) {
  const { t } = useTranslation()
  const id = reportIdOfRow(projectId, row.id)
  const report = useRecord(damageReports, id)
  if (report) {
    return (
      <Link to={`/damage-reports/${id}`}>
        {t('damageReports.one', 'Damage report')}: {damageStatusName(t, report.status)}
      </Link>
    )
  }
  const query = new URLSearchParams({
    id,
    project: projectId,
    type: condition === 'missing' ? 'lost' : 'damaged',
    ...(row.list === 'owned' && { item: row.id }),
  })
  return <Link to={`/damage-reports/new?${query}`}>{t('damageReports.report', 'Report damage')}</Link>
}
