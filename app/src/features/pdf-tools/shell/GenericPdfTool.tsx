import type { PDFDocumentProxy } from 'pdfjs-dist'
import { type ReactNode, useEffect, useEffectEvent, useMemo, useState } from 'react'
import type { PdfToolError, PdfToolProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { FileUploader, InlineErrorMessage } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { formatFileSize } from '@/shared/utils/fileSize'
import { HelpingTool } from './HelpingTool'
import { PageThumbs } from './PageThumbs'
import type { PagePicker } from './pickPages'
import { StartButton } from './StartButton'
import { ToolFrame } from './ToolFrame'
import { ToolResult } from './ToolResult'
import { useToolErrorText } from './toolErrors'
import { UnsavedWork } from './UnsavedWork'
import { useOpenedPdf } from './useOpenedPdf'
import { usePendingFile } from './usePendingFile'
import { useToolRun } from './useToolRun'

interface GenericPdfToolProps {
  slug: string
  title: string
  accept: string
  /** Labels the button that starts the work. */
  processLabel: string
  createProcessor: () => PdfToolProcessor
  options: (file: File) => Readonly<Record<string, unknown>>
  onFileSelect?: (file: File) => void
  /** Called once the file can be read. */
  onOpened?: (pdfDocument: PDFDocumentProxy) => void
  /** Keeps the work from starting while the tool lacks something. */
  isProcessDisabled?: (pageCount: number | undefined) => boolean
  successMessage?: string
  /** Somebody has put work into it that isn't in a result yet: leaving asks first. */
  hasUnsavedWork?: boolean
  /** Lets people choose pages, where a tool works on some of them. */
  pages?: PagePicker
  /** Replaces the small pages, where a tool is used on the pages themselves. */
  renderPages?: (pdfDocument: PDFDocumentProxy) => ReactNode
  /** The tool's options; `pageCount` is there once the file was read. */
  children?: (file: File, pageCount: number | undefined) => ReactNode
}

/** The page of a tool for one file: the file on the left, what happens to it on the right. */
export function GenericPdfTool({
  slug,
  title,
  accept,
  processLabel,
  createProcessor,
  options,
  onFileSelect,
  onOpened,
  isProcessDisabled,
  successMessage,
  hasUnsavedWork = false,
  pages,
  renderPages,
  children,
}: GenericPdfToolProps) {
  const { t, tPlural, locale } = useTranslation()
  const [file, setFile] = useState<File | null>(null)
  const opened = useOpenedPdf(file)
  const { state, pdfDocument } = opened
  const toolRun = useToolRun(createProcessor)
  const errorText = useToolErrorText()
  const choose = (next: File) => {
    setFile(next)
    toolRun.reset()
    onFileSelect?.(next)
  }
  usePendingFile(slug, choose)
  const tellOpened = useEffectEvent((ready: PDFDocumentProxy) => onOpened?.(ready))
  useEffect(() => {
    if (pdfDocument) tellOpened(pdfDocument)
  }, [pdfDocument])
  const { run } = toolRun
  const files = useMemo(() => (file ? [file] : []), [file])
  const pageCount = pdfDocument?.numPages

  if (!file) {
    return (
      <ToolFrame title={title}>
        <FileUploader accept={accept} onFiles={([first]) => first && choose(first)} />
      </ToolFrame>
    )
  }
  const facts = [
    file.name,
    pageCount && tPlural('pdfTools.pageCount', pageCount, { one: '{count} page', other: '{count} pages' }),
    formatFileSize(file.size, locale),
  ]
  const unreadable: PdfToolError = (opened.state === 'broken' && opened.fault) || {
    code: state === 'locked' ? 'PDF_ENCRYPTED' : 'PDF_MALFORMED',
    message: 'The pages can’t be shown',
    details: { file: file.name },
  }
  return (
    <ToolFrame title={title} subtitle={facts.filter(Boolean).join(', ')}>
      {hasUnsavedWork && run.state !== 'done' && <UnsavedWork />}
      {run.state === 'done' ? (
        <ToolResult output={run.output} message={successMessage} onBack={toolRun.reset} />
      ) : (
        <div className="sides">
          <section className="ui-card" aria-label={file.name}>
            {pdfDocument && renderPages ? (
              renderPages(pdfDocument)
            ) : pdfDocument ? (
              <PageThumbs
                pdfDocument={pdfDocument}
                chosen={pages?.chosen(pdfDocument.numPages)}
                onToggle={pages && ((page) => pages.toggle(page, pdfDocument.numPages))}
              />
            ) : (
              <div className="no-preview muted">
                {state === 'loading' ? (
                  <Spinner />
                ) : renderPages && !(run.state === 'idle' && run.error) ? (
                  // This tool needs its pages to be seen. Once somebody has tried it, the button names the fault
                  // instead.
                  <>
                    <InlineErrorMessage message={errorText(unreadable)} />
                    <HelpingTool error={unreadable} file={file} />
                  </>
                ) : (
                  t('pdfTools.noPreview', 'There is no preview of this file.')
                )}
              </div>
            )}
          </section>
          <section className="options ui-card" aria-label={t('pdfTools.options', 'Options')}>
            {children?.(file, pageCount)}
            <StartButton
              label={processLabel}
              files={files}
              disabledReason={
                isProcessDisabled?.(pageCount)
                  ? t('pdfTools.fillIn', 'Fill in the fields above first')
                  : undefined
              }
              toolRun={toolRun}
              onStart={() => void toolRun.start({ files, options: options(file) })}
            />
          </section>
        </div>
      )}
    </ToolFrame>
  )
}
