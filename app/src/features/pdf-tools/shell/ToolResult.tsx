/*
 * Presents the output of a successful run with a picture or table of it, and the ways to download,
 * reuse or store it. Within a workflow it first tries to hand the output to the next step and
 * draws nothing meanwhile; if there is nothing to resume, it appears like any other result. Focus
 * moves to the heading as soon as that is drawn.
 */
import { ArrowRight, FileArchive, FileSpreadsheet, FileText, Lock } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import type { ProcessorOutput } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Button, DownloadButton, PdfPage } from '@/shared/components'
import { setPendingFile } from '@/shared/services/pendingFile'
import { classNames } from '@/shared/utils/classNames'
import { resumeWorkflow } from '../workflow/workflowRun'
import { FilePicture } from './FilePicture'
import { ResultTable } from './ResultTable'
import { SaveToProject } from './SaveToProject'
import { useOpenedPdf } from './useOpenedPdf'
import { useResultText } from './useResultText'
import './ToolResult.css'

interface ToolResultProps {
  output: Extract<ProcessorOutput, { success: true }>
  /** Stands before what the facts of the result say. */
  message?: string
  onBack: () => void
}

/** The result of a tool, and where it can go. */
export function ToolResult({ output, message, onBack }: ToolResultProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const resultText = useResultText()
  const heading = useRef<HTMLHeadingElement>(null)
  const { result, filename, metadata } = output
  const isPdf = result.type === 'application/pdf'
  // A result that is itself an image is its own picture; others show the preview from their
  // metadata, if there is one.
  const picture = result.type.startsWith('image/') ? result : metadata?.preview
  // Seen only when the result is no PDF and has no picture.
  const KindIcon = filename.endsWith('.docx')
    ? FileText
    : filename.endsWith('.xlsx')
      ? FileSpreadsheet
      : FileArchive
  // Hooks can't be called conditionally, so results of other types pass null instead.
  const { state, pdfDocument } = useOpenedPdf(isPdf ? result : null)
  const [parameters] = useSearchParams()
  // A file that later steps of a workflow still change, or lock, is never offered.
  const [isGoingOn, setIsGoingOn] = useState(parameters.has('workflow'))
  // If the workflow resumes, `isGoingOn` stays true and the section stays hidden while the page
  // changes. Without the `workflow` parameter the first check fails, and `resumeWorkflow` isn't
  // called at all.
  const goOn = useEffectEvent(() => {
    if (isGoingOn && resumeWorkflow(output)) void navigate('/pdf-tools/workflow-editor')
    else setIsGoingOn(false)
  })
  // Once per mount: running again for a new `output` could resume the workflow twice.
  useEffect(() => goOn(), [])
  // The heading doesn't exist while the section is hidden, so this waits for `isGoingOn` to turn
  // false. Its `tabIndex` of -1 lets it take focus from code without becoming a stop for the Tab
  // key.
  useEffect(() => {
    if (!isGoingOn) heading.current?.focus()
  }, [isGoingOn])
  // Has to come after all hooks, which must run in the same order at every render.
  if (isGoingOn) return null
  return (
    <section className={classNames('tool-result ui-card', metadata?.table && 'is-table')}>
      {!metadata?.table && (
        <div className="first-page">
          {pdfDocument && <PdfPage pdfDocument={pdfDocument} number={1} />}
          {state === 'locked' && <Lock />}
          {picture && <FilePicture file={picture} />}
          {!isPdf && !picture && <KindIcon />}
        </div>
      )}
      <div className="words">
        <h2 ref={heading} tabIndex={-1}>
          {filename}
        </h2>
        <p role="status">
          {message && <strong>{message}</strong>}
          <span>{resultText(output)}</span>
        </p>
        {metadata?.table && <ResultTable rows={metadata.table} />}
        <div className="ways">
          <DownloadButton variant="primary" blob={result} fileName={filename} />
          {isPdf && (
            <Button
              icon={ArrowRight}
              onClick={() => {
                // Set before navigating, so that the file is already waiting when the next page
                // opens.
                setPendingFile(new File([result], filename, { type: result.type }), '', filename)
                void navigate('/pdf-tools')
              }}
            >
              {t('pdfTools.useInAnother', 'Use in another tool')}
            </Button>
          )}
          <SaveToProject blob={result} filename={filename} />
          <Button variant="quiet" onClick={onBack}>
            {t('pdfTools.changeAndRepeat', 'Change something')}
          </Button>
        </div>
      </div>
    </section>
  )
}
