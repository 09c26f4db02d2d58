import { ChevronDown, ChevronLeft, Trash2 } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { countBilledLines, damagedGearOfReport, deleteDamageReports } from '@/core/damage-reports'
import { forgetDamageReports } from '@/core/damage-reports/photos'
import type { FoundDamage } from '@/core/owned-gear/returns'
import { useRecords } from '@/core/records'
import {
  damageReportFileName,
  damageReportStatuses,
  damageStatusName,
  dayOfIncident,
} from '@/data/damage-reports'
import { billingDrafts } from '@/data/records/billingDrafts'
import type { DamageReport } from '@/data/records/damageReports'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, IconButton, Menu, SeoHead, StatusMark } from '@/shared/components'
import { DamageStatus, damageStatusLevels, damageTitle } from '@/shared/components/damage-reports'
import { GearConditionDialog } from '@/shared/components/GearConditionDialog'
import { HeadActions } from '@/shared/components/HeadActions'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { useTopLine } from '@/shared/contexts/topLine'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useUnprintableNames } from '@/shared/hooks/documents/useUnprintableNames'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { AffectedGear } from './AffectedGear'
import { collectDamagePaper, preparePhoto } from './collectDamagePaper'
import { DamagePhotos } from './DamagePhotos'
import { IncidentFields } from './IncidentFields'
import { PeopleFields } from './PeopleFields'
import { useDamageReport } from './useDamageReport'
import './DamageReportPage.css'

const list = '/damage-reports'

/** One incident: what happened to which gear, with photos. What was handed in stays as it was. */
export function DamageReportPage({ begun }: { begun: DamageReport }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const model = useDamageReport(begun)
  const { report, isStored, canEdit, set } = model
  const gear = useListedGear()
  const names = useMemo(() => new Map(gear.map(({ id, __title }) => [id, __title])), [gear])
  const drafts = useRecords(billingDrafts)
  const [isAsking, setIsAsking] = useState(false)
  /** Own gear whose condition is asked for. */
  const [damaged, setDamaged] = useState<readonly FoundDamage[]>([])
  const title = damageTitle(t, report, (id) => names.get(id))
  useEffect(() => {
    for (const { path } of report.photos ?? []) void preparePhoto(path)
  }, [report.photos])
  const billedLines = countBilledLines(drafts, report.id)
  const tellUnprintable = useUnprintableNames()
  usePageExport({
    paper: {
      label: t('damageReports.export', 'Export damage report'),
      kind: 'damageReport',
      make: async (exportPdf) => {
        const paper = await collectDamagePaper(report, t)
        const name = damageReportFileName(dayOfIncident(report), paper.items[0]?.name)
        if (await exportPdf('damageReport', paper, name, { isBranded: true }))
          tellUnprintable([
            paper.project,
            paper.rental,
            paper.location,
            paper.description,
            ...paper.responsible,
            ...paper.witnesses,
            ...paper.items.map((item) => item.name),
          ])
      },
    },
  })
  const remove = () => {
    deleteDamageReports([report.id])
    void forgetDamageReports([report])
    void navigate(list, { replace: true })
    showToast({ type: 'success', message: t('damageReports.deleted', 'Damage report deleted') })
  }
  const status = report.status ?? 'draft'
  const changeStatus = (next: typeof status) => {
    set({ status: next })
    const isHandedIn = status === 'draft' && next !== 'draft' && next !== 'rejected'
    if (isHandedIn) setDamaged(damagedGearOfReport(report))
  }
  const menu = isStored && (
    <MoreMenu
      items={[
        {
          label: t('damageReports.delete', 'Delete'),
          icon: Trash2,
          danger: true,
          onSelect: () => setIsAsking(true),
        },
      ]}
    />
  )
  useTopLine({ title: t('damageReports.one', 'Damage report'), parent: list })
  return (
    <div className="damage-report">
      <SeoHead title={title} />
      <header className="head">
        {isWide && (
          <IconButton
            icon={ChevronLeft}
            label={t('damageReports.all', 'All damage reports')}
            onClick={() => void navigate(list)}
          />
        )}
        <h1 className="clip">{title}</h1>
        {status === 'voided' ? (
          <DamageStatus status={status} compact={false} />
        ) : (
          <Menu
            align="start"
            trigger={
              <Button size="sm">
                <DamageStatus status={status} compact={false} />
                <ChevronDown />
              </Button>
            }
            items={damageReportStatuses
              .filter((known) => known !== 'voided')
              .map((known) => ({
                label: damageStatusName(t, known),
                mark: <StatusMark level={damageStatusLevels[known]} />,
                checked: known === status,
                closes: true,
                onSelect: () => changeStatus(known),
              }))}
          />
        )}
        <span className="grow" />
        <HeadActions menu={menu} />
      </header>
      {!canEdit && (
        <p className="secondary locked">
          {status === 'voided'
            ? t('damageReports.voidedText', 'The gear has turned up, so this report is void.')
            : t('damageReports.locked', 'It was handed in. To change it, set it back to draft.')}
        </p>
      )}
      <div className="sides">
        <DamagePhotos model={model} />
        <div className="ui-card form">
          <IncidentFields model={model} />
          <AffectedGear model={model} gear={gear} />
          <PeopleFields model={model} />
        </div>
      </div>
      <ConfirmDialog
        isOpen={isAsking}
        isDestructive
        title={t('damageReports.deleteTitle', 'Delete damage report?')}
        message={
          billedLines
            ? t(
                'damageReports.deleteLinked',
                'This report is linked to {count} draft billing line(s) from missing-item invoicing. Deleting it orphans those lines — prefer voiding via the Return Checklist, which removes both. Delete anyway?',
                { count: billedLines },
              )
            : t(
                'damageReports.deleteText',
                'Are you sure you want to delete this damage report? This action cannot be undone.',
              )
        }
        confirmText={t('damageReports.delete', 'Delete')}
        onConfirm={remove}
        onCancel={() => setIsAsking(false)}
      />
      {damaged.length > 0 && (
        <GearConditionDialog
          isNewDamage
          returnId={report.id}
          found={damaged}
          onClose={() => setDamaged([])}
        />
      )}
    </div>
  )
}
