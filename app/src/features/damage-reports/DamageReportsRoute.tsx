import { useEffect } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { useRecord } from '@/core/records'
import { createDamageReport, damageTypes } from '@/data/damage-reports'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { getUserCurrency } from '@/shared/utils/currency'
import { generateId } from '@/shared/utils/generateId'
import { AboutDialog } from './AboutDialog'
import { DamageReportList } from './DamageReportList'
import { DamageReportPage } from './page/DamageReportPage'

const list = '/damage-reports'

/** All reports, one of them, or a new one. */
export default function DamageReportsRoute() {
  const { id } = useParams()
  if (!id) return <DamageReportList />
  return id === 'new' ? <NewReport /> : <StoredReport key={id} id={id} />
}

function StoredReport({ id }: { id: string }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const report = useRecord(damageReports, id)
  if (report) return <DamageReportPage begun={report} />
  return (
    <EmptyState
      illustration="search"
      title={t('damageReports.missing', 'This damage report is not here')}
      description={t(
        'damageReports.missingText',
        'It was deleted, or belongs to another account. One from another device may still be on its way.',
      )}
      action={{ label: t('damageReports.all', 'All damage reports'), onClick: () => void navigate(list) }}
    />
  )
}

/** What other pages say of a new report. */
function seedOf(params: URLSearchParams, projectId: string): DamageReport {
  const [id, subrental, type, about] = ['id', 'subrental', 'type', 'about'].map((name) => params.get(name))
  const items = params.getAll('item')
  const serials = params.getAll('serial')
  const damage_type = damageTypes.find((known) => known === type)
  return {
    ...createDamageReport({ projectId, subrentalId: subrental }),
    currency: getUserCurrency(),
    ...(id && { id }),
    ...(items.length > 0 && { affected_items: items }),
    ...(serials.length > 0 && { affected_serials: serials }),
    ...(damage_type && { damage_type }),
    ...(about && { description: `${about}\n` }),
  }
}

/** A report that begins with its first change. The address has its id, so that a reload goes on with it. */
function NewReport() {
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const id = params.get('id')
  const project = params.get('project')
  useEffect(() => {
    if (id) return
    setParams(
      (before) => {
        before.set('id', `dmg_${generateId()}`)
        return before
      },
      { replace: true },
    )
  }, [id, setParams])
  if (!id) return null
  if (!project) {
    return (
      <AboutDialog
        onChoose={(chosen) =>
          setParams((before) => new URLSearchParams([...before, ...Object.entries(chosen)]), {
            replace: true,
          })
        }
        onClose={() => void navigate(list, { replace: true })}
      />
    )
  }
  return <DamageReportPage key={id} begun={seedOf(params, project)} />
}
