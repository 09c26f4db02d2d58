import { Send } from 'lucide-react'
import { type ErrorInfo, useState } from 'react'
import { crashReportService } from '@/data/crash-reports'
import { useTranslation } from '@/i18n'
import { Button, InlineErrorMessage, TextArea } from '@/shared/components'

interface CrashReportProps {
  error: Error
  errorInfo: ErrorInfo | null
}

/** Says what goes along before anything leaves the device. */
export default function CrashReport({ error, errorInfo }: CrashReportProps) {
  const { t } = useTranslation()
  const [userNote, setUserNote] = useState('')
  const [progress, setProgress] = useState<'sending' | 'sent' | 'failed' | null>(null)
  const send = async () => {
    setProgress('sending')
    const report = await crashReportService.buildCrashReport({ error, errorInfo, userNote })
    const { success } = await crashReportService.submitCrashReport(report)
    setProgress(success ? 'sent' : 'failed')
  }
  if (progress === 'sent') return <p role="status">{t('help.support.sent', 'Thank you, it has arrived')}</p>
  return (
    <div className="mt-3 grid w-full max-w-100 justify-items-start gap-3 text-left">
      <TextArea
        label={t('help.support.steps', 'What did you do before?')}
        hint={t('help.support.optional', 'Not needed, but it helps')}
        autoFocus
        rows={2}
        maxLength={2000}
        className="w-full"
        value={userNote}
        onChange={setUserNote}
      />
      <p className="muted text-sm">
        {t(
          'errors.report.content',
          'What failed, the address of this page, your browser and the latest notes of the application go along. Your name does not.',
        )}
      </p>
      {progress === 'failed' && (
        <InlineErrorMessage
          message={t('errors.report.failed', 'This was not sent. Try again in a minute, with a network.')}
        />
      )}
      <Button icon={Send} busy={progress === 'sending'} onClick={() => void send()}>
        {t('help.support.send', 'Send')}
      </Button>
    </div>
  )
}
