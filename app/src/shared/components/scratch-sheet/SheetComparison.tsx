/*
 * Shows one version of a condition sheet next to its parent, counts the marks that differ, and
 * lets a submitted version be approved or rejected. The choice in `chosen` drives everything else:
 * the version, its parent, the difference, the PDF and the buttons are worked out from it on each
 * render. The decision itself is passed to `reviewConditionSheet`, while the dialog goes on
 * showing what `versions` holds.
 */
import { FileDown } from 'lucide-react'
import { useState } from 'react'
import { reviewConditionSheet, withSheetScan } from '@/core/owned-gear/conditionSheets'
import { useAuthState } from '@/data/auth'
import { diffVersionMarkers, purposeLabel, type SheetDiagram } from '@/data/owned-gear'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, Dialog, PromptModal, Select } from '@/shared/components'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { formatDate } from '@/shared/utils/dates'
import { VersionColumn } from './VersionColumn'
import './SheetComparison.css'

interface SheetComparisonProps {
  itemId: string
  name: string
  diagram: SheetDiagram
  mount: string
  serialNumber: string
  assetTag: string | null | undefined
  /**
   * Who approves or rejects; with null the buttons for that are not offered, and `review` does
   * nothing.
   */
  uid: string | null
  versions: readonly ScratchSheetVersion[]
  /** The one that is shown first; without it what waits for approval. */
  first?: string | undefined
  onClose: () => void
}

/** A condition sheet beside the one that it was drawn from. What waits for approval is approved here. */
export function SheetComparison({
  itemId,
  name,
  diagram,
  mount,
  serialNumber,
  assetTag,
  uid,
  versions,
  first,
  onClose,
}: SheetComparisonProps) {
  const { t } = useTranslation()
  // `toSorted` makes a copy, so the caller's list keeps its order. The times are compared as text.
  const newestFirst = versions.toSorted((a, b) => b.createdAt.localeCompare(a.createdAt))
  // Worked out once, when the dialog is mounted; versions that arrive later do not change the
  // choice. A submitted sheet goes before a newer one: with one submitted in May and one approved
  // in June, May is shown. An empty list leaves it undefined.
  const [chosen, setChosen] = useState(
    () => first ?? (newestFirst.find(({ status }) => status === 'submitted') ?? newestFirst[0])?.id,
  )
  const { user } = useAuthState()
  const { progress, exportPdf } = useDocumentExport()
  const [isRejecting, setIsRejecting] = useState(false)
  // Undefined if the chosen id is not in the list; then the PDF button is disabled and there is
  // nothing to review.
  const version = versions.find(({ id }) => id === chosen)
  // A sheet without a parent, or whose parent is not in `versions`, has nothing before it.
  const before = versions.find(({ id }) => id === version?.parentVersionId)
  // An empty list stands in for a missing side, so a first sheet is compared with no marks at all.
  const { added, removed, modified } = diffVersionMarkers(
    before ?? { markers: [] },
    version ?? { markers: [] },
  )
  // Both decisions come through here: approving passes no argument, rejecting passes the notes
  // from the prompt.
  const review = (rejection?: string) => {
    if (uid && version) reviewConditionSheet(itemId, version.id, { uid, rejection })
  }
  // The scans of both sheets are awaited before the export starts. With a parent the PDF compares
  // the two; without one it shows the single sheet as filled in.
  const print = async () =>
    exportPdf(
      'scratchSheets',
      {
        mode: before ? 'compare' : 'filled',
        items: [
          {
            name,
            diagram,
            mount,
            serialNumber,
            assetTag,
            version: await withSheetScan(version),
            baseline: await withSheetScan(before),
          },
        ],
        userNames: user ? { [user.uid]: user.displayName || user.email || user.uid } : {},
      },
      t('scratchSheet.title', 'Condition of {name}', { name }),
    )
  // Made once for both sets of actions below, so a sheet can be printed whether or not it waits
  // for approval. It stays busy while the export reports progress.
  const printButton = (
    <Button icon={FileDown} busy={progress !== null} disabled={!version} onClick={() => void print()}>
      {t('scratchSheet.export', 'Export PDF')}
    </Button>
  )
  return (
    <Dialog
      isOpen
      width={980}
      title={t('scratchSheet.compare.title', 'Condition sheets of {name}', { name })}
      onClose={onClose}
      summary={t('scratchSheet.compare.difference', '{added} new, {changed} changed, {removed} gone', {
        added: added.length,
        changed: modified.length,
        removed: removed.length,
      })}
      actions={
        version?.status === 'submitted' && uid ? (
          <>
            {printButton}
            <Button onClick={() => setIsRejecting(true)}>{t('scratchSheet.reject.confirm', 'Reject')}</Button>
            <Button variant="primary" onClick={() => review()}>
              {t('scratchSheet.approve', 'Approve')}
            </Button>
          </>
        ) : (
          <>
            {printButton}
            <Button onClick={onClose}>{t('ui.close', 'Close')}</Button>
          </>
        )
      }
    >
      {versions.length > 1 && (
        <Select
          label={t('scratchSheet.compare.sheet', 'Sheet')}
          value={chosen ?? ''}
          onChange={setChosen}
          options={newestFirst.map(({ id, purpose, createdAt }) => ({
            value: id,
            label: `${purposeLabel(t, purpose)}, ${formatDate(createdAt)}`,
          }))}
        />
      )}
      <div className="sheet-comparison">
        <VersionColumn
          key={before?.id}
          label={t('scratchSheet.compare.before', 'Before')}
          version={before}
          diagram={diagram}
          mount={mount}
        />
        <VersionColumn
          key={version?.id}
          label={t('scratchSheet.compare.after', 'This sheet')}
          version={version}
          diagram={diagram}
          mount={mount}
        />
      </div>
      <PromptModal
        isOpen={isRejecting}
        title={t('scratchSheet.reject.title', 'Reject this sheet?')}
        label={t('scratchSheet.reject.reason', 'What is wrong with it')}
        confirmText={t('scratchSheet.reject.confirm', 'Reject')}
        onConfirm={(notes) => {
          // Closes only the prompt; the comparison stays open behind it.
          setIsRejecting(false)
          review(notes)
        }}
        onCancel={() => setIsRejecting(false)}
      />
    </Dialog>
  )
}
