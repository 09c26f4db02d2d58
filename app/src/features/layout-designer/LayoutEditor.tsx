/*
 * Edits the layout of one kind of paper as a draft made of blocks and a page style. The block
 * list, the presets, the inspector and the page design panel all write to that draft, and the
 * preview, the export and the notice about the law are derived from it on each render. The stored
 * layout is written only when the draft is submitted through the save action. The selection is an
 * id kept beside the draft. On wide screens the inspector has its own column; on narrow ones it
 * opens in a drawer and the page design moves below the list.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useRecords } from '@/core/records'
import { type DocKind, type LawfulPart, missingByLaw, type PageStyle } from '@/data/pdf-templates'
import { pdfTemplates } from '@/data/records/pdfTemplates'
import { useTranslation } from '@/i18n'
import { Button, Drawer, Menu, Notice } from '@/shared/components'
import { PaperPreview } from '@/shared/components/PaperPreview'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { BlockInspector } from './BlockInspector'
import { blockLabels, docKindLabels } from './blockLabels'
import { LayoutPresetPicker } from './LayoutPresetPicker'
import { type Layout, layoutOf, saveLayout } from './layoutRecords'
import { PageDesignPanel } from './PageDesignPanel'
import { SortableBlockList } from './SortableBlockList'
import { useLayoutSectionsModel } from './useLayoutSectionsModel'
import { useSampleSender } from './useSampleSender'

/** One kind of paper: its parts, what the selected one can be told, and the paper that comes of it. */
export function LayoutEditor({ docKind, language }: { docKind: DocKind; language: 'de' | 'en' }) {
  const { t } = useTranslation()
  const { scope, activeCompanyId } = useCompanyScope()
  const templates = scope(useRecords(pdfTemplates))
  // Null means no block is selected. Clicking the selected row again sets it back to null, which
  // on wide screens brings back the page design.
  const [selectedId, setSelectedId] = useState<string | null>(null)
  const isWide = useMediaQuery('(min-width: 1024px)')
  const sender = useSampleSender(language)
  // The id joins company and kind, so each pair has a draft id of its own; with no active company
  // it is the kind alone, such as 'invoice'.
  const draft = useDraft<Layout & { id: string }>(
    { id: `${activeCompanyId ?? ''}${docKind}`, ...layoutOf(templates, docKind) },
    {
      name: 'layout',
      // Only blocks and page style are handed on as the layout; the draft id stays out of it.
      save: (_, { blocks, pageStyle }) => {
        saveLayout(
          { docKind, templates, companyId: activeCompanyId, name: docKindLabels(t)[docKind] },
          { blocks, pageStyle },
        )
        showToast({ type: 'success', message: t('layoutDesigner.saved', 'Layout saved') })
      },
    },
  )
  const { blocks, pageStyle } = draft.values
  // Works on the draft's blocks and hands back whole new lists through onChange, so moves,
  // removals, additions and presets end in the same draft as the inspector's edits.
  const model = useLayoutSectionsModel({
    blocks,
    docType: docKind,
    onChange: (next) => draft.set({ blocks: next }),
  })
  // Looked up anew on each render, so an id whose block has been removed gives undefined and the
  // inspector falls back to the page design without any cleaning up.
  const selected = blocks.find(({ id }) => id === selectedId)
  // The same object feeds the export and the preview on screen, so both show the unsaved draft and
  // not the stored layout.
  const preview = { docKind, blocks, pageStyle, sender }
  usePageExport({
    paper: {
      label: t('layoutDesigner.exportPreview', 'Export preview'),
      make: (exportPdf) => exportPdf('layoutPreview', preview, 'layout-preview', { language }),
    },
    next: {
      label: t('layoutDesigner.save', 'Save layout'),
      disabledReason: draft.isChanged ? undefined : t('layoutDesigner.nothingToSave', 'Nothing has changed'),
      run: () => void draft.submit(),
    },
  })
  // Undefined takes the key out instead of storing it: from { fontSize: 12, margins: 'compact' },
  // clearing margins leaves { fontSize: 12 }. Any other value replaces the old one and keeps the
  // other fields.
  const setPageStyle = <Name extends keyof PageStyle>(field: Name, value: PageStyle[Name] | undefined) => {
    const { [field]: _, ...others } = pageStyle
    draft.set({ pageStyle: value === undefined ? others : { ...others, [field]: value } })
  }
  // The key gives each block a fresh inspector, so local state of its inputs can't carry over to
  // the next block. Changes are merged into the block with the selected id; the others keep their
  // identity.
  const inspector = selected ? (
    <BlockInspector
      key={selected.id}
      block={selected}
      docKind={docKind}
      onChange={(changes) =>
        draft.set({
          blocks: blocks.map((block) => (block.id === selected.id ? { ...block, ...changes } : block)),
        })
      }
    />
  ) : (
    <PageDesignPanel pageStyle={pageStyle} onFieldChange={setPageStyle} />
  )
  return (
    <div className="layout-designer-sides">
      <div className="parts">
        <LayoutPresetPicker onApplyPreset={(id) => model.applyPreset(id)} />
        <SortableBlockList
          blocks={model.enabledSections}
          selectedId={selectedId}
          onSelect={(id) => setSelectedId(id === selectedId ? null : id)}
          onMove={model.move}
          onRemove={model.toggleOff}
        />
        <Menu
          align="start"
          trigger={<Button icon={Plus}>{t('layoutDesigner.add', 'Add section')}</Button>}
          items={model.addableKinds.map(({ kind, label }) => ({
            label,
            // The model returns the id of the block it has added, so the new block is selected at
            // once and its settings open.
            onSelect: () => setSelectedId(model.add(kind)),
          }))}
        />
        <LawNotice missing={missingByLaw(docKind, blocks)} />
        {!isWide && <PageDesignPanel pageStyle={pageStyle} onFieldChange={setPageStyle} />}
      </div>
      <PaperPreview
        kind="layoutPreview"
        content={JSON.stringify(preview)}
        locale={language}
        collect={async () => preview}
      />
      {isWide ? (
        <section
          aria-label={
            selected ? blockLabels(t)[selected.kind] : t('layoutDesigner.pageDesign.title', 'Page design')
          }
          className="inspector"
        >
          {selected && <h2>{blockLabels(t)[selected.kind]}</h2>}
          {inspector}
        </section>
      ) : (
        selected && (
          <Drawer title={blockLabels(t)[selected.kind]} isOpen onClose={() => setSelectedId(null)}>
            {inspector}
          </Drawer>
        )
      )}
    </div>
  )
}

/** An own layout can't lose what an invoice has to say. */
function LawNotice({ missing }: { missing: readonly LawfulPart[] }) {
  const { t } = useTranslation()
  if (!missing.length) return null
  // The block labels serve as names for the missing parts; the tax number gets its own entry here.
  const names: Record<LawfulPart, string> = {
    ...blockLabels(t),
    taxNumber: t('layoutDesigner.taxNumber', 'your tax number'),
  }
  return (
    <Notice title={t('layoutDesigner.law.title', 'The law asks for more')}>
      {t('layoutDesigner.law.text', 'Invoices also get: {parts}.', {
        parts: missing.map((part) => names[part]).join(', '),
      })}
    </Notice>
  )
}
