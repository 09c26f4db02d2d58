/*
 * Collects the choices for exporting a project's papers and starts the export. The dialog switches
 * between two forms, the gear list and the briefing. In the gear list form, hidden categories are
 * taken out first, then hidden suppliers, and the rest is what the preview, the count and the
 * files are made from. File name, version number and order are worked out at each render from the
 * project and the few choices the person really made.
 */
import { FileDown } from 'lucide-react'
import { type ReactNode, useCallback, useMemo, useRef, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { computeDiff } from '@/data/projects'
import { useTranslation } from '@/i18n'
import {
  Button,
  Checkbox,
  Dialog,
  InlineErrorMessage,
  Notice,
  ProgressBar,
  Segmented,
  TextField,
} from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useToast } from '@/shared/contexts/ToastContext'
import { useProjectChanges } from '@/shared/hooks/projects/useProjectChanges'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import type { Project } from '@/types'
import { NextVersion } from '../versions/NextVersion'
import { BriefingForm } from './BriefingForm'
import { CategoryChoice } from './CategoryChoice'
import {
  batteryWarnings,
  countRows,
  type GearLists,
  type HiddenCategories,
  listSuppliers,
  nameOfCategories,
  nameOfPart,
  noProvider,
  unprintableNames,
  withDisplayNames,
  withoutCategories,
  withoutSuppliers,
} from './gearListPart'
import { OrderChoice } from './OrderChoice'
import { PdfPreview } from './PdfPreview'
import { SupplierChoice } from './SupplierChoice'
import { useExportSources } from './useExportSources'
import { useGearListExport } from './useGearListExport'
import { useOwnLogo } from './useOwnLogo'
import { usePdfPreview } from './usePdfPreview'
import { type ListOrder, useSupplierParts } from './useSupplierParts'
import './ExportDialog.css'

interface ExportDialogProps {
  projectId: string
  onClose: () => void
}

export default function ExportDialog({ projectId, onClose }: ExportDialogProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const [paper, setPaper] = useState<'gearList' | 'briefing'>('gearList')
  // The project can vanish while the dialog is open; it then draws nothing.
  if (!project) return null
  const choice = (
    <div>
      <Segmented
        label={t('workspace.export.paper', 'Paper')}
        value={paper}
        onChange={setPaper}
        segments={[
          { value: 'gearList', label: t('gearList.title', 'Gear List') },
          { value: 'briefing', label: t('briefing.title', 'Briefing') },
        ]}
      />
    </div>
  )
  // Both forms take the same props. Switching paper unmounts the other form, so choices held in
  // its state are lost, while the columns are persisted and come back.
  const Form = paper === 'briefing' ? BriefingForm : ExportForm
  return <Form project={project} choice={choice} onClose={onClose} />
}

interface ExportFormProps {
  project: Project
  choice: ReactNode
  onClose: () => void
}

/** What the person chose last time, on this device. */
const usualColumns = { providers: true, status: false, changes: true, prices: false }

/**
 * States that start as null mean that the person has not chosen yet, and a default worked out
 * below applies. Storing that default instead would freeze it at the first render.
 */
function ExportForm({ project: whole, choice, onClose }: ExportFormProps) {
  const { t, tPlural, locale } = useTranslation()
  const toast = useToast()
  const { preferences, providerNames, fileNameOf } = useExportSources()
  const ownLogo = useOwnLogo()
  // Once typed, the name no longer follows the other choices. An emptied field counts as typed,
  // since ?? falls through just for null and undefined.
  const [ownFileName, setFileName] = useState<string | null>(null)
  const [hidden, setHidden] = useState<ReadonlySet<string>>(new Set())
  const [leftOut, setLeftOut] = useState<HiddenCategories>(new Set())
  // From here on, project lacks the categories left out, and whole is the project as it stands.
  // The choosers and the total need whole: with the reduced one, an unticked category would
  // disappear from its own list and could not be ticked again.
  const project = useMemo(() => withoutCategories(whole, leftOut), [whole, leftOut])
  const categoryPart = nameOfCategories(whole, leftOut, t)
  const [columns, setColumns] = usePersistedState('gear-list-export', usualColumns)
  const [hasNotes, setHasNotes] = useState(preferences.includeProjectNotes)
  const [wantsVersion, setWantsVersion] = useState<boolean | null>(null)
  const [wantedOrder, setOrder] = useState<ListOrder>('list')
  const [wantsContacts, setWantsContacts] = useState<boolean | null>(null)
  const [error, setError] = useState('')
  const { progress, run, cancel } = useGearListExport()
  const { canEdit, canViewBudget } = useProjectAccess(project.id)

  const { deviceCatalog } = useDeviceContext()
  const { currentUserUid } = providerNames
  const suppliers = useMemo(
    () => listSuppliers(project, { ...providerNames, t }, whole),
    [project, providerNames, t, whole],
  )
  /** The part of a list that is printed, with categories called as on screen. */
  const part = useCallback(
    <T extends GearLists>(lists: T) => withDisplayNames(withoutSuppliers(lists, hidden, currentUserUid), t),
    [hidden, currentUserUid, t],
  )
  const printed = useMemo(() => part(project), [part, project])
  const unprintable = useMemo(() => unprintableNames(printed), [printed])
  const { baseline, version = 1 } = project
  // A part of the list is no version: the next house or department shall see the same changes.
  const keepsVersion = canEdit && (wantsVersion ?? hidden.size + leftOut.size === 0)
  const changes = useProjectChanges(project.id)
  // Two papers of one state bear one number, and the next state gets its own.
  const isLastVersion =
    !keepsVersion && changes && Object.values(changes.diff.summary).every((count) => count === 0)
  const printedVersion = isLastVersion ? changes.version : version
  const shownSuppliers = suppliers.filter(({ key }) => !hidden.has(key))
  // Gear without a provider is a group in the choice but no house, so it doesn't count towards the
  // single house that prices need.
  const printedSuppliers = shownSuppliers.filter(({ key }) => key !== noProvider)
  // One supplier leaves nothing to order. The wish itself stays in wantedOrder and applies again
  // once a second supplier is shown.
  const order = shownSuppliers.length > 1 ? wantedOrder : 'list'
  const isSeparate = order === 'separate'
  // What a house asks is between it and the production.
  const canShowPrices =
    canViewBudget &&
    columns.changes &&
    (isSeparate || printedSuppliers.length === 1) &&
    printedSuppliers.some(({ key }) => key.startsWith('rental_'))
  // A tick from an earlier export stays stored, but it counts just while prices may be shown: with
  // sight of the budget, the changes column on, and a paper that goes to one supplier, of which at
  // least one is a rental house. Otherwise one house could read the prices of another.
  const withPrices = canShowPrices && !!columns.prices
  const supplierPart = hidden.size ? nameOfPart(suppliers.filter(({ key }) => !hidden.has(key))) : ''
  // Empty parts are dropped before joining. A base name of Film at version 3 gives Film_v3, and
  // with Lights as the part Film_v3_Lights, never a trailing underscore.
  const partName = [supplierPart, categoryPart].filter(Boolean).join(', ')
  // The lists for two houses lie in one folder.
  const fileName =
    ownFileName ?? [fileNameOf(project), `v${printedVersion}`, partName].filter(Boolean).join('_')
  const { hasContacts, knowsContacts, content, filesWith } = useSupplierParts(project, {
    suppliers,
    hidden,
    order,
    hasChanges: !!columns.changes,
    withPrices: isSeparate && withPrices,
    wantsContacts,
    categories: categoryPart,
  })
  // The order of keys matters: content comes after part and logo and may replace them, while the
  // keys below it win over content. Both sides of the diff pass through the same filter, or a
  // hidden supplier's gear would look as if it had been removed. The hooks in this object run at
  // each render, so none may be put behind a condition.
  const options = {
    part: partName,
    logo: ownLogo.logo,
    ...content,
    diff: useMemo(
      () =>
        baseline?.snapshot && columns.changes
          ? computeDiff(part(baseline.snapshot), printed, { withPrices })
          : undefined,
      [baseline, columns.changes, part, printed, withPrices],
    ),
    baselineVersion: baseline?.version,
    version: printedVersion,
    showProviders: columns.providers,
    showStatus: columns.status,
    includeProjectNotes: hasNotes,
    cameraColors: preferences.cameraColors,
    warnings: useMemo(() => batteryWarnings(project, deviceCatalog, t), [project, deviceCatalog, t]),
    ownedGear: useAppState((state) => state.ownedGear),
    providerNames,
    filenameFormat: fileName,
  }
  // Separate lists make one file for each part; the other orders make a single one.
  const files = isSeparate ? filesWith(options, fileName) : [{ printed, options }]
  // The preview shows just the first file. The default covers an empty array, so that there is
  // something to hand to the hook.
  const [firstFile = { printed, options }] = files
  const preview = usePdfPreview(firstFile.printed, locale, t, undefined, firstFile.options)

  // The two numbers of the summary: 12 rows left of 40 read as 12 of 40 items. The total is taken
  // from the whole project, so it doesn't shrink with the choices.
  const total = countRows(whole)
  const count = countRows(printed)
  // Compared with null, because a progress of 0 is already busy.
  const isBusy = progress !== null

  const exportButton = useRef<HTMLButtonElement>(null)
  const submit = async () => {
    // Enter submits the form as well as the button, so a second run and an empty list are stopped
    // here too.
    if (isBusy || count === 0) return
    setError('')
    try {
      // The whole project goes along beside the files, which hold just the printed part.
      // Cancelling leaves the dialog open with its choices. Any result besides 'cancelled' and
      // 'download' is told as sent to the printer, and the dialog closes after both.
      const result = await run({ project: whole, files, fileName, keepVersion: keepsVersion })
      if (result === 'cancelled') return
      if (result === 'download') toast.success(t('workspace.export.done', 'Gear list exported'))
      else {
        toast.info(
          t(
            'workspace.export.printed',
            'This device could not make the PDF. The list was sent to the printer.',
          ),
        )
      }
      onClose()
    } catch {
      // The service has logged it.
      setError(t('workspace.export.failed', 'The PDF was not made. Try again.'))
    }
  }

  // Each key names a field of the stored columns, so a tick can be written back under it. The
  // order here is the order on screen.
  const choices: [keyof typeof usualColumns, string][] = [
    ['providers', t('workspace.export.providerColumn', 'Provider column')],
    ['status', t('workspace.export.statusColumn', 'Status column')],
  ]
  // Without a baseline there is nothing to compare with, so neither changes nor prices are
  // offered.
  if (baseline) {
    choices.push([
      'changes',
      t('workspace.export.changes', 'Changes since v{version}', { version: baseline.version }),
    ])
  }
  if (baseline && canShowPrices)
    choices.push(['prices', t('workspace.export.prices', 'New prices of the house')])

  // One dialog with two faces. The choices live in the state of this component and not in the
  // fields, so they outlast the preview that takes the fields' place. While the export runs, the
  // Cancel button stops the run and doesn't close the dialog, and a click outside doesn't close it
  // either.
  return (
    <Dialog
      isOpen
      data-tour="export-dialog"
      // The preview closes alone, so that no choice is lost.
      onClose={preview.showPreview && !isBusy ? preview.closePreview : onClose}
      keepOpenOutside={isBusy}
      // Most of the time the choices are as they should be, and Enter is all.
      initialFocus={exportButton}
      title={
        preview.showPreview
          ? t('workspace.export.preview', 'Preview')
          : t('workspace.export.title', 'Export gear list')
      }
      width={preview.showPreview ? 860 : undefined}
      onSubmit={() => void submit()}
      summary={
        isBusy ? (
          <ProgressBar value={progress} label={t('workspace.export.busy', 'Making the PDF')} />
        ) : (
          <>
            {total > 0
              ? tPlural(
                  'workspace.export.items',
                  total,
                  { one: '{shown} of {count} item', other: '{shown} of {count} items' },
                  { shown: count },
                )
              : t('workspace.export.nothing', 'The gear list is empty. Add gear first.')}
            {!preview.showPreview && count > 0 && (
              <Button variant="link" className="ml-2" onClick={() => void preview.openPreview()}>
                {t('workspace.export.preview', 'Preview')}
              </Button>
            )}
          </>
        )
      }
      actions={
        <>
          {preview.showPreview && !isBusy ? (
            <Button onClick={preview.closePreview}>{t('workspace.export.back', 'Back')}</Button>
          ) : (
            <Button onClick={isBusy ? cancel : onClose}>{t('ui.cancel', 'Cancel')}</Button>
          )}
          <Button
            ref={exportButton}
            type="submit"
            variant="primary"
            icon={FileDown}
            busy={isBusy}
            disabled={count === 0}
          >
            {isBusy ? t('workspace.export.busy', 'Making the PDF') : t('workspace.exportPdf', 'Export PDF')}
          </Button>
        </>
      }
    >
      {preview.showPreview ? (
        <PdfPreview preview={preview} />
      ) : (
        <>
          {choice}
          <TextField
            label={t('workspace.export.fileName', 'File name')}
            value={fileName}
            onChange={setFileName}
            suffix={isSeparate ? '.zip' : '.pdf'}
            autoComplete="off"
          />
          <CategoryChoice project={whole} hidden={leftOut} onChange={setLeftOut} />
          {suppliers.length > 1 && (
            <SupplierChoice suppliers={suppliers} hidden={hidden} onChange={setHidden} />
          )}
          {shownSuppliers.length > 1 && <OrderChoice order={order} onChange={setOrder} />}
          <fieldset className="export-choice">
            <legend>{t('workspace.export.show', 'Show')}</legend>
            {choices.map(([key, label]) => (
              <Checkbox
                key={key}
                checked={!!columns[key]}
                onChange={(checked) => setColumns({ ...columns, [key]: checked })}
              >
                {label}
              </Checkbox>
            ))}
            {knowsContacts && (
              <Checkbox checked={hasContacts} onChange={setWantsContacts}>
                {t('workspace.export.contacts', 'Include Provider Contacts')}
              </Checkbox>
            )}
            {ownLogo.hasLogo && (
              <Checkbox checked={ownLogo.isWanted} onChange={ownLogo.setIsWanted}>
                {t('workspace.export.logo', 'Own logo')}
              </Checkbox>
            )}
            <Checkbox checked={hasNotes} onChange={setHasNotes}>
              {t('workspace.export.notes', 'Project notes')}
            </Checkbox>
          </fieldset>
          {canEdit && (
            <div>
              <Checkbox checked={keepsVersion} onChange={setWantsVersion}>
                {t('workspace.export.keepVersion', 'Keep as version {version}', { version })}
              </Checkbox>
              <p className="export-hint muted">
                {t('workspace.export.keepVersionText', 'Later changes are shown against it.')}
              </p>
              {keepsVersion && <NextVersion projectId={whole.id} />}
            </div>
          )}
          {unprintable[0] && (
            <Notice tone="warning">
              {tPlural(
                'workspace.export.unprintable',
                unprintable.length,
                {
                  one: 'The PDF has no font for “{name}” and calls it “Unnamed”.',
                  other: 'The PDF has no font for {count} names, such as “{name}”, and calls them “Unnamed”.',
                },
                { name: unprintable[0] },
              )}
            </Notice>
          )}
          <InlineErrorMessage message={error} />
        </>
      )}
    </Dialog>
  )
}
