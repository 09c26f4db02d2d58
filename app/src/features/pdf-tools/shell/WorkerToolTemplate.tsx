/*
 * Builds the page of a tool from its description: option values and the file name are kept here,
 * while `GenericPdfTool` or `GenericMultiFilePdfTool` handles the files and the run. `maxFiles`
 * decides between the two. Form, preview and handles all work on the same `values`, so a change in
 * one shows in the others. At the start those values go to the processor together with the name.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { type ReactNode, useRef, useState } from 'react'
import { type PdfTool, stemOf, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { GenericMultiFilePdfTool } from './GenericMultiFilePdfTool'
import { GenericPdfTool } from './GenericPdfTool'
import { LargePage, type PageShape } from './LargePage'
import { pickPages } from './pickPages'
import { lacksOption, ToolOptionFields } from './ToolOptionFields'

const firstValues = ({ options }: PdfTool) =>
  Object.fromEntries(Object.entries(options).map(([id, { value }]) => [id, value]))

/** Makes the whole page of a tool from its file in the catalogue. */
interface WorkerToolTemplateProps {
  tool: PdfTool
  /** What the options make of the first page, drawn over it. */
  renderPreview?: (values: Readonly<Record<string, unknown>>, shape: PageShape) => ReactNode
  /** Handles in place of the preview: moving them changes the options. */
  renderHandles?: (
    values: Readonly<Record<string, unknown>>,
    shape: PageShape,
    onChange: (values: Readonly<Record<string, unknown>>) => void,
  ) => ReactNode
  /** What the form begins with for this file. */
  proposeValues?: (pdfDocument: PDFDocumentProxy) => Promise<Readonly<Record<string, unknown>>>
  /** What the form begins with, such as the choices of the last time. */
  startValues?: Readonly<Record<string, unknown>>
  /**
   * Hears of changes made in the form, not of those from handles, page picking or proposals.
   */
  onValues?: (values: Readonly<Record<string, unknown>>) => void
}

export function WorkerToolTemplate({
  tool,
  renderPreview,
  renderHandles,
  proposeValues,
  startValues,
  onValues,
}: WorkerToolTemplateProps) {
  const { t } = useTranslation()
  // Later entries win: `startValues` replace the defaults that the options carry.
  const beginAnew = () => ({ ...firstValues(tool), ...startValues })
  const [values, setValues] = useState<Record<string, unknown>>(beginAnew)
  // Null means untouched, so the field shows the name made from the file. An emptied field holds
  // an empty string and stays empty on screen, though `nameFor` still falls back to the made name.
  const [typedName, setTypedName] = useState<string | null>(null)
  const { slug, accept, maxFiles = 1 } = tool
  const opened = useRef<PDFDocumentProxy>(null)
  const propose = async (pdfDocument: PDFDocumentProxy) => {
    // Marks the document opened last. A proposal that arrives after another file was opened no
    // longer matches and is dropped.
    opened.current = pdfDocument
    // A file that was closed meanwhile has nothing to propose.
    const proposed = await proposeValues?.(pdfDocument).catch(() => undefined)
    // Merged into the values of that moment, so what was changed while the proposal was worked out
    // survives unless the proposal sets the same option.
    if (opened.current === pdfDocument && proposed) setValues((before) => ({ ...before, ...proposed }))
  }
  // A typed name wins once trimmed. The outer `trim` removes the blank left over when the result
  // word is empty.
  const nameFor = (source: string) => typedName?.trim() || `${stemOf(source)} ${tool.resultWord(t)}`.trim()

  const fields = (source: string, pageCount?: number) => (
    <>
      <TextField
        label={t('pdfTools.fileName', 'File name')}
        value={typedName ?? nameFor(source)}
        onChange={setTypedName}
      />
      <ToolOptionFields
        tool={tool}
        values={values}
        onChange={(changed) => {
          // `changed` is the complete record, so it replaces the values instead of being merged.
          setValues(changed)
          onValues?.(changed)
        }}
        pageCount={pageCount}
      />
    </>
  )
  const common = {
    slug,
    title: tool.name(t),
    successMessage: tool.successMessage?.(t),
    // A factory and not an instance, so each call yields a processor of its own.
    createProcessor: () => new WorkerPdfProcessor(tool),
  }
  // Several files give one result named after the first. Previews, handles and proposals have no
  // part in this branch.
  if (maxFiles > 1) {
    return (
      <GenericMultiFilePdfTool
        {...common}
        acceptedFileTypes={accept}
        minFiles={tool.minFiles}
        maxFiles={maxFiles}
        picksPages={tool.picksPages}
        processLabel={(count) => tool.action(t, count)}
        options={(files) => ({ ...values, name: nameFor(files[0]?.name ?? '') })}
      >
        {(files) => fields(files[0]?.name ?? '')}
      </GenericMultiFilePdfTool>
    )
  }
  // Choosing a file resets the values only where proposals exist, so that those for the last file
  // don't linger; other tools keep their settings from file to file. The proposals follow once the
  // document is open. Handles may report just the options they moved, because their changes are
  // merged into the current values.
  return (
    <GenericPdfTool
      {...common}
      accept={accept}
      processLabel={tool.action(t, 1)}
      options={(file) => ({ ...values, name: nameFor(file.name) })}
      onFileSelect={() => proposeValues && setValues(beginAnew())}
      onOpened={(pdfDocument) => void propose(pdfDocument)}
      isProcessDisabled={(pageCount) => lacksOption(tool, values, pageCount)}
      pages={pickPages(tool, values, setValues)}
      renderPages={
        (renderPreview || renderHandles) &&
        ((pdfDocument) => (
          <LargePage
            pdfDocument={pdfDocument}
            renderHandles={
              renderHandles &&
              ((shape) =>
                renderHandles(values, shape, (changed) => setValues((before) => ({ ...before, ...changed }))))
            }
          >
            {renderPreview && ((shape) => renderPreview(values, shape))}
          </LargePage>
        ))
      }
    >
      {(file, pageCount) => fields(file.name, pageCount)}
    </GenericPdfTool>
  )
}
