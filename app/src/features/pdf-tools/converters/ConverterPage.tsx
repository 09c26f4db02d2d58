import { useMemo, useState } from 'react'
import { type PdfTool, stemOf, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { FileUploader, TextField } from '@/shared/components'
import { formatFileSize } from '@/shared/utils/fileSize'
import { StartButton } from '../shell/StartButton'
import { ToolFrame } from '../shell/ToolFrame'
import { ToolOptionFields } from '../shell/ToolOptionFields'
import { ToolResult } from '../shell/ToolResult'
import { usePendingFile } from '../shell/usePendingFile'
import { useToolRun } from '../shell/useToolRun'

/** The page of a tool whose file is no PDF: it converts at once, and shows what came out. */
export function ConverterPage({ tool }: { tool: PdfTool }) {
  const { t, locale } = useTranslation()
  const [file, setFile] = useState<File | null>(null)
  const [values, setValues] = useState<Readonly<Record<string, unknown>>>(() =>
    Object.fromEntries(Object.entries(tool.options).map(([id, { value }]) => [id, value])),
  )
  const [typedName, setTypedName] = useState<string | null>(null)
  const toolRun = useToolRun(() => new WorkerPdfProcessor(tool))
  const { run, start, reset } = toolRun
  const files = useMemo(() => (file ? [file] : []), [file])
  const choose = (next: File) => {
    setFile(next)
    setTypedName(null)
    void start({ files: [next], options: values })
  }
  usePendingFile(tool.slug, choose)

  const uploader = <FileUploader accept={tool.accept} onFiles={([first]) => first && choose(first)} />
  if (!file) return <ToolFrame title={tool.name(t)}>{uploader}</ToolFrame>
  return (
    <ToolFrame title={tool.name(t)} subtitle={`${file.name}, ${formatFileSize(file.size, locale)}`}>
      {run.state === 'done' ? (
        <ToolResult output={run.output} onBack={reset} />
      ) : (
        <div className="sides">
          <section className="ui-card" aria-label={t('pdfTools.anotherFile', 'Another file')}>
            {uploader}
          </section>
          <section className="options ui-card" aria-label={t('pdfTools.options', 'Options')}>
            <TextField
              label={t('pdfTools.fileName', 'File name')}
              value={typedName ?? stemOf(file.name)}
              onChange={setTypedName}
            />
            <ToolOptionFields tool={tool} values={values} onChange={setValues} />
            <StartButton
              label={tool.action(t, 1)}
              files={files}
              toolRun={toolRun}
              onStart={() => void start({ files, options: { ...values, name: typedName?.trim() } })}
            />
          </section>
        </div>
      )}
    </ToolFrame>
  )
}
