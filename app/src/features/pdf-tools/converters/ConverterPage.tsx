import { useEffect, useMemo, useState } from 'react'
import { type PdfTool, preparePdfWorker, stemOf, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Button, FileUploader, TextField } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { formatFileSize } from '@/shared/utils/fileSize'
import { PageThumbs } from '../shell/PageThumbs'
import { RunProgress } from '../shell/RunProgress'
import { StartButton } from '../shell/StartButton'
import { ToolFrame } from '../shell/ToolFrame'
import { ToolOptionFields } from '../shell/ToolOptionFields'
import { ToolResult } from '../shell/ToolResult'
import { useOpenedPdf } from '../shell/useOpenedPdf'
import { usePendingFile } from '../shell/usePendingFile'
import { useToolRun } from '../shell/useToolRun'
import './ConverterPage.css'

/** The page of a tool whose file is no PDF: it converts at once, and shows what came out. */
export function ConverterPage({ tool }: { tool: PdfTool }) {
  const { t, locale } = useTranslation()
  const [file, setFile] = useState<File | null>(null)
  const [values, setValues] = useState<Readonly<Record<string, unknown>>>(() =>
    Object.fromEntries(Object.entries(tool.options).map(([id, { value }]) => [id, value])),
  )
  const [typedName, setTypedName] = useState<string | null>(null)
  const toolRun = useToolRun(() => new WorkerPdfProcessor(tool))
  const { run, start, cancel, reset } = toolRun
  const isWaiting = run.state === 'idle'
  useEffect(() => (isWaiting ? preparePdfWorker(tool.slug) : undefined), [isWaiting, tool])
  const { pdfDocument: made } = useOpenedPdf(run.state === 'done' ? run.output.result : null)
  const files = useMemo(() => (file ? [file] : []), [file])
  const choose = (next: File) => {
    setFile(next)
    setTypedName(null)
    void start({ files: [next], options: values })
  }
  usePendingFile(tool.slug, choose)

  const uploader = <FileUploader accept={tool.accept} onFiles={([first]) => first && choose(first)} />
  if (!file) return <ToolFrame title={tool.name(t)}>{uploader}</ToolFrame>
  const name = typedName ?? stemOf(file.name)
  return (
    <ToolFrame title={tool.name(t)} subtitle={`${file.name}, ${formatFileSize(file.size, locale)}`}>
      {run.state === 'done' ? (
        <>
          <ToolResult output={run.output} message={tool.successMessage?.(t)} onBack={reset} />
          {made && made.numPages > 1 && (
            <section className="all-pages ui-card" aria-label={t('pdfTools.pages', 'Pages')}>
              <PageThumbs pdfDocument={made} />
            </section>
          )}
        </>
      ) : run.state === 'running' ? (
        <section className="tool-result ui-card">
          <div className="first-page">
            <Spinner />
          </div>
          <div className="words">
            <h2>{name}.pdf</h2>
            <div className="converting">
              <RunProgress processor={run.processor} label={tool.action(t, 1)} />
              <Button onClick={cancel}>{t('ui.cancel', 'Cancel')}</Button>
            </div>
          </div>
        </section>
      ) : (
        <div className="sides">
          <section className="ui-card" aria-label={t('pdfTools.anotherFile', 'Another file')}>
            {uploader}
          </section>
          <section className="options ui-card" aria-label={t('pdfTools.options', 'Options')}>
            <TextField label={t('pdfTools.fileName', 'File name')} value={name} onChange={setTypedName} />
            <ToolOptionFields tool={tool} values={values} onChange={setValues} />
            <StartButton
              label={tool.action(t, 1)}
              files={files}
              toolRun={toolRun}
              onStart={() => void start({ files, options: { ...values, name } })}
            />
          </section>
        </div>
      )}
    </ToolFrame>
  )
}
