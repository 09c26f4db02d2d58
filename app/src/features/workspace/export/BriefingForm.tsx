/*
 * Shows the briefing PDF of a project in a dialog and saves it. The hook makes the PDF from the
 * project's id and the chosen logo; its pages are shown as the preview, and its blob is what gets
 * saved. Until it is there or has failed, the button and the preview are busy.
 */
import { FileDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, InlineErrorMessage, PdfPages } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { useToast } from '@/shared/contexts/ToastContext'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { Project } from '@/types'
import { useBriefing } from './useBriefing'
import { useOwnLogo } from './useOwnLogo'
import './PdfPreview.css'

interface BriefingFormProps {
  project: Project
  /** Leads back to the other papers. */
  choice: ReactNode
  onClose: () => void
}

/** The camera department's papers, shown as they will be printed. */
export function BriefingForm({ project, choice, onClose }: BriefingFormProps) {
  const { t } = useTranslation()
  const toast = useToast()
  const ownLogo = useOwnLogo()
  // Neither value set means still at work, which is what the busy checks below test for.
  const { briefing, hasFailed } = useBriefing(project.id, ownLogo.logo)
  const [error, setError] = useState('')
  const { canViewBudget } = useProjectAccess(project.id)
  // Number() makes the check hold for rates kept as text: '350' counts, while '', '0', a missing
  // rate and text that is no number don't. People who can't see the budget get no hint that there
  // are rates.
  const hasDayRates = canViewBudget && project.temporaryCrew?.some(({ dayRate }) => Number(dayRate) > 0)

  const save = async () => {
    // The form can be submitted before the PDF is there, so nothing happens until then.
    if (!briefing) return
    const name = paperFileName(project, t('briefing.title', 'Briefing'))
    try {
      // Cancelling is no failure: the dialog stays open without a message. It closes after a
      // finished save, and when saving throws it stays open with the error, so the person can try
      // again.
      const { status } = await saveFile(briefing.blob, `${name}.pdf`)
      if (status === 'cancelled') return
      toast.success(t('briefing.saved', 'Briefing exported'))
      onClose()
    } catch {
      setError(t('workspace.notSaved', 'The file was not saved. Try again.'))
    }
  }
  return (
    <Dialog
      isOpen
      title={t('briefing.export', 'Export briefing')}
      width={860}
      onClose={onClose}
      onSubmit={() => void save()}
      summary={
        hasDayRates && t('briefing.dayRates', 'It shows the day rates of temporary crew. Mind who gets it.')
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            type="submit"
            variant="primary"
            icon={FileDown}
            busy={!briefing && !hasFailed}
            disabled={hasFailed}
          >
            {briefing || hasFailed
              ? t('workspace.exportPdf', 'Export PDF')
              : t('workspace.export.busy', 'Making the PDF')}
          </Button>
        </>
      }
    >
      {choice}
      {ownLogo.hasLogo && (
        <Checkbox checked={ownLogo.isWanted} onChange={ownLogo.setIsWanted}>
          {t('workspace.export.logo', 'Own logo')}
        </Checkbox>
      )}
      <InlineErrorMessage message={error} />
      <div className="export-preview" aria-busy={!briefing && !hasFailed}>
        {!briefing && !hasFailed && <Spinner />}
        {hasFailed && (
          <InlineErrorMessage message={t('workspace.export.failed', 'The PDF was not made. Try again.')} />
        )}
        {briefing && <PdfPages pdfDocument={briefing.pdfDocument} />}
      </div>
    </Dialog>
  )
}
