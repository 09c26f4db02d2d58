/*
 * Puts new form fields onto the pages of a PDF and hands them to the worker to be created. Each
 * button stands for one kind in a table that sets its label and first size. A new field joins the
 * history, is selected at once and can then be moved on the board or renamed beside it. Both ways
 * of changing end in the same function, which merges the changed properties into the field with
 * that id. Without any fields there is nothing to process.
 */
import { AlignLeft, SquareCheck, TextCursorInput } from 'lucide-react'
import { useState } from 'react'
import { type NewField, type PdfTool, WorkerPdfProcessor } from '@/data/pdf-tools'
import { type Translate, useTranslation } from '@/i18n'
import { Button, TextField } from '@/shared/components'
import { MarkToolbar } from '../editor/MarkToolbar'
import { PageBoard } from '../editor/PageBoard'
import { useHistory } from '../editor/useHistory'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { useResultName } from '../shell/useResultName'

/**
 * The constant assertion keeps each type a literal such as 'checkbox' instead of a plain string,
 * which is also what add relies on for its parameter type.
 */
const FORM_FIELD_TYPES = [
  {
    type: 'text',
    icon: TextCursorInput,
    // A function, because the translation is at hand only while the component renders.
    label: (t: Translate) => t('pdfTools.form-creator.text', 'Text Field'),
    size: { width: 200, height: 20 },
  },
  {
    type: 'checkbox',
    icon: SquareCheck,
    label: (t: Translate) => t('pdfTools.form-creator.checkbox', 'Checkbox'),
    size: { width: 16, height: 16 },
  },
  {
    type: 'textarea',
    icon: AlignLeft,
    label: (t: Translate) => t('pdfTools.form-creator.textarea', 'Text Area'),
    size: { width: 300, height: 80 },
  },
] as const

const none: readonly NewField[] = []

/** Fields to put onto the pages, for others to fill in. */
export default function FormCreatorTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const history = useHistory(none)
  const { value: fields, change } = history
  const [selected, setSelected] = useState<string | null>(null)
  const [page, setPage] = useState(1)
  const { nameFor, renderField } = useResultName(tool)
  const add = ({ type, label, size }: (typeof FORM_FIELD_TYPES)[number]) => {
    // Last means added last among the fields of this page, not lowest on it. After a field at y
    // 100 with height 20 the next one starts at 134, with the same x. The first one on a page
    // starts at 60, 100.
    const last = fields.findLast((field) => field.page === page)
    // Forms go down the page: the next one stands below the last one.
    const place = last ? { x: last.x, y: last.y + last.height + 14 } : { x: 60, y: 100 }
    // Counts fields of the same type on all pages: with two checkboxes present the next is named
    // "Checkbox 3" in English.
    const name = `${label(t)} ${fields.filter((field) => field.type === type).length + 1}`
    const field = { id: crypto.randomUUID(), page, type, name, ...place, ...size }
    change((before) => [...before, field])
    // Selecting it brings up its name for editing right away.
    setSelected(field.id)
  }
  // Properties not mentioned in the changes stay as they are, so the board can send a box and the
  // text field just a name. The group goes on to the history; the name field builds it from the
  // id, which keeps the renaming of two fields apart.
  const replace = (id: string, changes: Partial<NewField>, group?: string) =>
    change((before) => before.map((field) => (field.id === id ? { ...field, ...changes } : field)), group)
  // Looked up anew on each render, so a field that was removed or undone gives undefined and the
  // hint returns.
  const chosen = fields.find(({ id }) => id === selected)
  return (
    <GenericPdfTool
      slug={tool.slug}
      title={tool.name(t)}
      accept={tool.accept}
      processLabel={tool.action(t, 1)}
      createProcessor={() => new WorkerPdfProcessor(tool)}
      onFileSelect={() => {
        // Fields placed on the former file must not carry over to the next one.
        history.reset(none)
        setPage(1)
      }}
      isProcessDisabled={() => !fields.length}
      hasUnsavedWork={fields.length > 0}
      options={(file) => ({ name: nameFor(file), fields })}
      renderPages={(pdfDocument) => (
        <>
          <MarkToolbar history={history}>
            {FORM_FIELD_TYPES.map((kind) => (
              <Button key={kind.type} icon={kind.icon} onClick={() => add(kind)}>
                {kind.label(t)}
              </Button>
            ))}
          </MarkToolbar>
          <PageBoard
            pdfDocument={pdfDocument}
            page={page}
            onPage={setPage}
            items={fields}
            selected={selected}
            onSelect={setSelected}
            onChange={replace}
            onRemove={(id) => change((before) => before.filter((field) => field.id !== id))}
            labelOf={({ name }) => name}
            classOf={() => 'is-field'}
            renderItem={({ type, name }, { x, y, height }) =>
              type !== 'checkbox' && (
                <text x={x + 4} y={y + Math.min(height, 20) * 0.7} fontSize={10}>
                  {name}
                </text>
              )
            }
          />
        </>
      )}
    >
      {(file) => (
        <>
          {chosen ? (
            <TextField
              label={t('pdfTools.form-creator.fieldName', 'Name of the field')}
              value={chosen.name}
              onChange={(name) => replace(chosen.id, { name }, `${chosen.id} name`)}
            />
          ) : (
            <p className="secondary">
              {t('pdfTools.form-creator.hint', 'Choose a kind of field, then drag it to its place.')}
            </p>
          )}
          {renderField(file)}
        </>
      )}
    </GenericPdfTool>
  )
}
