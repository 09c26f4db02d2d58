import { useEffect } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { useRecord } from '@/core/records'
import { createDamageReport, damageTypes, noProject, projectOfSubrental } from '@/data/damage-reports'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { MissingRecord } from '@/shared/components/MissingRecord'
import { getUserCurrency } from '@/shared/utils/currency'
import { generateId } from '@/shared/utils/generateId'
import { AboutDialog } from './AboutDialog'
import { DamageReportList } from './DamageReportList'
import { DamageReportPage } from './page/DamageReportPage'
import { useDamagePlaces } from './useDamagePlaces'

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
    <MissingRecord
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
  const places = useDamagePlaces()
  const id = params.get('id')
  const subrental = params.get('subrental') ?? ''
  const rental = useRecord(rentalTransactions, subrental)
  const project =
    params.get('project') || rental?.linked_project_id || (subrental && projectOfSubrental(subrental))
  // Whoever has neither projects nor sub-rentals has nothing to choose.
  const isAtNeither = !project && !places.length
  useEffect(() => {
    if (id && !isAtNeither) return
    setParams(
      (before) => {
        if (!id) before.set('id', `dmg_${generateId()}`)
        if (isAtNeither) before.set('project', noProject)
        return before
      },
      { replace: true },
    )
  }, [id, isAtNeither, setParams])
  if (!id || isAtNeither) return null
  if (!project) {
    return (
      <AboutDialog
        places={places}
        onChoose={([kind, placeId]) =>
          setParams(
            (before) => {
              before.set(kind, placeId)
              return before
            },
            { replace: true },
          )
        }
        onClose={() => void navigate(list, { replace: true })}
      />
    )
  }
  return <DamageReportPage key={id} begun={seedOf(params, project)} />
}
