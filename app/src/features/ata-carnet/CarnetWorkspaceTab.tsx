import { Box, FileArchive, FileSpreadsheet, QrCode, WandSparkles } from 'lucide-react'
import { useCallback, useState } from 'react'
import { useNavigate } from 'react-router'
import { partOnlyHere } from '@/data/carnet'
import { useTranslation } from '@/i18n'
import { EmptyState, PromptModal, Segmented } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { showToast } from '@/shared/services/showToast'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { CarnetFields } from './CarnetFields'
import { CarnetList, type CarnetView } from './CarnetList'
import { CarnetQuickEditModal } from './CarnetQuickEditModal'
import { CarnetValidationView } from './CarnetValidationView'
import { CaseManager } from './CaseManager'
import { ExportProgressOverlay } from './ExportProgressOverlay'
import { useCarnetExport } from './useCarnetExport'
import { useCarnetPacking } from './useCarnetPacking'

const CaseLabels = lazyWithRetry(() => import('./CaseLabels'), { componentName: 'CaseLabels' })

/** What crosses the border, in which case, and the papers for it. */
export default function CarnetWorkspaceTab({ projectId }: ProjectTabProps) {
  const { t, tPlural } = useTranslation()
  const packing = useCarnetPacking(projectId)
  const { rows, cases, travelling } = packing
  const { progress, saveList, saveArchive, cancel } = useCarnetExport(projectId, travelling)
  usePageExport({
    paper: rows.length
      ? {
          label: t('carnet.export.zip', 'Export carnet files'),
          icon: FileArchive,
          isDocked: true,
          disabledReason: travelling.length ? undefined : t('carnet.export.nothing', 'Nothing travels'),
          make: saveArchive,
        }
      : null,
  })
  const [view, setView] = useState<CarnetView>('all')
  const [editedId, setEditedId] = useState<string | null>(null)
  const [openCaseId, setOpenCaseId] = useState<string | null>(null)
  const [isNamingCase, setIsNamingCase] = useState(false)
  const [isLabelling, setLabelling] = useState(false)
  const edited = rows.find(({ id }) => id === editedId)
  const navigate = useNavigate()
  const open = useCallback(
    (id: string) => {
      const row = rows.find((one) => one.id === id)
      const part = row && partOnlyHere(row)
      if (part) void navigate(`/owned-gear?item=${encodeURIComponent(part)}`)
      else setEditedId(id)
    },
    [rows, navigate],
  )
  const showGaps = useCallback(() => setView('gaps'), [])

  const fill = () => {
    const { updated, noMatch, ambiguousMatches, partialSerials } = packing.fillFromOwnGear()
    const facts = [
      tPlural('carnet.fill.updated', updated, { one: '{count} item filled', other: '{count} items filled' }),
      noMatch && t('carnet.fill.noMatch', '{count} not among your gear', { count: noMatch }),
      partialSerials &&
        t('carnet.fill.partial', '{count} with too few serial numbers', { count: partialSerials }),
      ambiguousMatches.length &&
        t('carnet.fill.ambiguous', 'several fit: {names}', { names: ambiguousMatches.join(', ') }),
    ]
    showToast({
      type: updated ? 'success' : 'info',
      message: `${facts.filter(Boolean).join(', ')}.`,
      duration: ambiguousMatches.length ? 12_000 : 6000,
    })
  }

  if (!rows.length) {
    return (
      <EmptyState
        illustration="case"
        title={t('carnet.empty.title', 'No gear to declare yet')}
        description={t('carnet.empty.text', 'Everything on the gear list appears here by itself.')}
      />
    )
  }
  return (
    <TabPage
      title={t('carnet.title', 'Carnet & Packing')}
      views={
        <Segmented
          label={t('carnet.view.label', 'Show')}
          value={view}
          onChange={setView}
          segments={[
            { value: 'all', label: t('carnet.view.all', 'All'), count: rows.length },
            {
              value: 'gaps',
              label: t('carnet.view.gaps', 'Incomplete'),
              count: rows.filter(({ gaps }) => gaps.length).length,
            },
            { value: 'cases', label: t('carnet.view.cases', 'Cases'), count: cases.length },
          ]}
        />
      }
      more={[
        {
          label: t('carnet.fill.run', 'Fill from own gear'),
          icon: WandSparkles,
          edits: true,
          onSelect: fill,
        },
        {
          label: t('carnet.cases.add', 'Add case'),
          icon: Box,
          edits: true,
          onSelect: () => setIsNamingCase(true),
        },
        {
          label: t('carnet.cases.labels', 'Print case labels'),
          icon: QrCode,
          disabled: !cases.length,
          onSelect: () => setLabelling(true),
        },
        {
          label: t('carnet.export.csv', 'General list (CSV)'),
          icon: FileSpreadsheet,
          disabled: !travelling.length,
          onSelect: () => void saveList(),
        },
      ]}
      aside={
        <>
          <CarnetValidationView packing={packing} onShowGaps={showGaps} onFill={fill} />
          <CarnetFields packing={packing} />
        </>
      }
    >
      <CarnetList packing={packing} view={view} onOpen={open} onPack={setOpenCaseId} />
      {edited && (
        <CarnetQuickEditModal
          key={edited.id}
          packing={packing}
          row={edited}
          onClose={() => setEditedId(null)}
        />
      )}
      {openCaseId && (
        <CaseManager packing={packing} caseId={openCaseId} onClose={() => setOpenCaseId(null)} />
      )}
      {isLabelling && (
        <DialogOnDemand onClose={() => setLabelling(false)}>
          <CaseLabels projectId={projectId} packing={packing} onClose={() => setLabelling(false)} />
        </DialogOnDemand>
      )}
      {progress !== null && <ExportProgressOverlay progress={progress} onCancel={cancel} />}
      <PromptModal
        isOpen={isNamingCase}
        title={t('carnet.cases.add', 'Add case')}
        label={t('carnet.cases.name', 'Name')}
        onConfirm={(name) => {
          packing.addCase(name)
          setIsNamingCase(false)
        }}
        onCancel={() => setIsNamingCase(false)}
      />
    </TabPage>
  )
}
