/*
 * Reads the fields of a PDF form, shows a control for each and marks their spots on the page.
 * Choosing a file clears the old answers, and the opened document then supplies fields and start
 * page. Controls and spots work both ways: pressing a spot focuses its control, and focusing a
 * control turns to its page. Changed values are kept by field name and sent to the worker with the
 * isFinal option.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useRef, useState } from 'react'
import { type PdfTool, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { PageSwitch } from '../editor/PageSwitch'
import { FieldControl } from '../forms/FieldControl'
import { FieldSpots } from '../forms/FieldSpots'
import { type FormField, readFields } from '../forms/readFields'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { LargePage } from '../shell/LargePage'
import { ToolOptionFields } from '../shell/ToolOptionFields'
import { useResultName } from '../shell/useResultName'

/**
 * The fields exist only in the 'ready' state, so the screen can tell a form still being read from
 * a file without fields.
 */
type Form =
  | { state: 'reading' }
  /** `needsOther`: of a kind that only the program that made it fills in. */
  | { state: 'ready'; fields: readonly FormField[]; needsOther: boolean }

/** All fields of a form below each other, and where they stand on the page. */
export default function FormFillerTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const { nameFor, renderField } = useResultName(tool)
  // The document whose fields are wanted; a read compares itself with it before storing anything.
  const latest = useRef<PDFDocumentProxy>(null)
  // The children of this element must stand in the same order as the fields, one for each, since
  // focusing finds a control by position.
  const list = useRef<HTMLDivElement>(null)
  const [form, setForm] = useState<Form>({ state: 'reading' })
  // Holds just the fields somebody changed; the others show the values read from the file and are
  // not sent. A field set back to its old value stays in here.
  const [typed, setTyped] = useState<ReadonlyMap<string, readonly string[]>>(new Map())
  // Enough on its own to allow processing, even with nothing typed, provided the file has fields.
  const [isFinal, setIsFinal] = useState(false)
  const [page, setPage] = useState(1)
  const [current, setCurrent] = useState<string | null>(null)

  const open = async (pdfDocument: PDFDocumentProxy) => {
    latest.current = pdfDocument
    // Each read has its own fallback, so a failure of the metadata does not cost the fields, or
    // the other way round.
    const [fields, metadata] = await Promise.all([
      readFields(pdfDocument).catch(() => []),
      pdfDocument.getMetadata().catch(() => null),
    ])
    // Another file may have been chosen while both reads ran; its state must stay untouched.
    if (latest.current !== pdfDocument) return
    const { IsXFAPresent } = (metadata?.info ?? {}) as { IsXFAPresent?: boolean }
    // The XFA flag counts only where no fields were found; a form with both is filled in like any
    // other.
    setForm({ state: 'ready', fields, needsOther: !fields.length && Boolean(IsXFAPresent) })
    // Starts where the first field stands, so a form beginning on page 3 opens there, and on page
    // 1 when there are no fields.
    setPage(fields[0]?.page ?? 1)
  }
  const fields = form.state === 'ready' ? form.fields : []
  const focus = (field: FormField) => {
    // The search is by identity, which works because filtering by page passes on the same field
    // objects.
    const control = list.current?.children[fields.indexOf(field)]
    // Takes the first control inside the row, as a field may be drawn as an input, a list or a
    // button.
    control?.querySelector<HTMLElement>('input, textarea, select, button')?.focus()
  }
  return (
    <GenericPdfTool
      slug={tool.slug}
      title={tool.name(t)}
      accept={tool.accept}
      processLabel={tool.action(t, 1)}
      createProcessor={() => new WorkerPdfProcessor(tool)}
      onFileSelect={() => {
        // Makes a read still running for the former document give up its result.
        latest.current = null
        setForm({ state: 'reading' })
        setTyped(new Map())
      }}
      onOpened={(pdfDocument) => void open(pdfDocument)}
      isProcessDisabled={() => !typed.size && !(isFinal && fields.length)}
      hasUnsavedWork={typed.size > 0}
      options={(file) => ({
        name: nameFor(file),
        isFinal,
        fields: [...typed].map(([name, values]) => ({ name, values })),
      })}
      renderPages={(pdfDocument) => (
        <>
          <LargePage
            pdfDocument={pdfDocument}
            number={page}
            renderHandles={(shape) => (
              <FieldSpots
                fields={fields.filter((field) => field.page === page)}
                typed={typed}
                current={current}
                shape={shape}
                onPress={focus}
              />
            )}
          />
          {pdfDocument.numPages > 1 && (
            <PageSwitch count={pdfDocument.numPages} page={page} onPage={setPage} />
          )}
        </>
      )}
    >
      {(file) => (
        <>
          {form.state === 'reading' && <Spinner />}
          {form.state === 'ready' && !fields.length && (
            <Notice>
              {form.needsOther
                ? t(
                    'pdfTools.form-filler.xfa',
                    'Only the program that made this form can fill it in. Ask for it as a plain PDF.',
                  )
                : t(
                    'pdfTools.form-filler.noFields',
                    'This file has no fields. Write onto its pages with “Edit PDF”.',
                  )}
            </Notice>
          )}
          <div ref={list} className="grid gap-3">
            {fields.map((field) => (
              // biome-ignore lint/a11y/noStaticElementInteractions: it only follows the focus of its field
              <div
                key={field.name}
                onFocus={() => {
                  setCurrent(field.name)
                  // Moving through the controls with the keyboard thus turns the page along with
                  // them.
                  setPage(field.page)
                }}
              >
                <FieldControl
                  field={field}
                  values={typed.get(field.name) ?? field.values}
                  onChange={(values) => setTyped((before) => new Map(before).set(field.name, values))}
                />
              </div>
            ))}
          </div>
          {fields.length > 0 && (
            <ToolOptionFields
              tool={tool}
              values={{ isFinal }}
              onChange={(values) => setIsFinal(Boolean(values.isFinal))}
            />
          )}
          {renderField(file)}
        </>
      )}
    </GenericPdfTool>
  )
}
