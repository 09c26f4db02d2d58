import { Copy, Link, Link2Off, Share2 } from 'lucide-react'
import { useState } from 'react'
import { sendShootingReport, sentReportOf, withdrawShootingReport } from '@/core/data-management'
import { useCurrentUid } from '@/data/auth'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button, Dialog, InlineErrorMessage, TextField } from '@/shared/components'
import { copyLink } from '@/shared/components/copyLink'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { reportError } from '@/shared/services/logger'
import { formatDateTime } from '@/shared/utils/dates'

interface SendReportDialogProps {
  day: ShootingDay
  /** The production and its day, as whoever gets the link reads them. */
  name: string
  onClose: () => void
}

/** Makes a link of the report, says who can open it, and takes it back. */
export function SendReportDialog({ day, name, onClose }: SendReportDialogProps) {
  const { t, locale } = useTranslation()
  const isOnline = useOnlineStatus()
  const isSignedIn = Boolean(useCurrentUid())
  const [isBusy, setIsBusy] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  const sent = sentReportOf(day)

  const run = async (work: () => Promise<void>) => {
    setIsBusy(true)
    setHasFailed(false)
    try {
      await work()
    } catch (error) {
      reportError({ message: 'The link of a report was not changed', error, source: 'SendReportDialog' })
      setHasFailed(true)
    }
    setIsBusy(false)
  }
  const reason = !isSignedIn
    ? t('dailyReport.send.signIn', 'Sign in first: the report is kept on the server.')
    : isOnline
      ? undefined
      : t('dailyReport.send.offline', 'A link needs a connection. You can export the PDF now.')
  const share = (url: string) =>
    navigator.share({ title: name, url }).catch(() => {
      // Whoever closes the list of the device has changed their mind; the link can be copied as well.
    })
  const canShare = 'share' in navigator
  const time = sent && formatDateTime(sent.at)
  return (
    <Dialog
      isOpen
      title={t('dailyReport.send.title', 'Send report')}
      description={t(
        'dailyReport.send.who',
        'Whoever has the link can read this report. Nobody can find it without.',
      )}
      onClose={onClose}
      actions={
        <>
          {sent && (
            <Button
              data-careful
              icon={Link2Off}
              disabled={isBusy}
              disabledReason={reason}
              onClick={() => void run(() => withdrawShootingReport(day))}
            >
              {t('dailyReport.send.withdraw', 'Withdraw link')}
            </Button>
          )}
          {sent && (
            <Button
              icon={Copy}
              variant={sent.isOutdated || canShare ? 'default' : 'primary'}
              onClick={() => void copyLink(sent.url)}
            >
              {t('dailyReport.send.copy', 'Copy link')}
            </Button>
          )}
          {sent && !sent.isOutdated ? (
            canShare && (
              <Button variant="primary" icon={Share2} onClick={() => void share(sent.url)}>
                {t('dailyReport.send.share', 'Share link')}
              </Button>
            )
          ) : (
            <Button
              variant="primary"
              icon={Link}
              busy={isBusy}
              disabledReason={reason}
              onClick={() => void run(() => sendShootingReport(day, locale))}
            >
              {sent ? t('dailyReport.send.again', 'Update report') : t('dailyReport.send.make', 'Make link')}
            </Button>
          )}
        </>
      }
    >
      {reason && <p className="secondary">{reason}</p>}
      {hasFailed && (
        <InlineErrorMessage
          message={t(
            'dailyReport.send.failed',
            'That did not reach the server. Check your connection and try again.',
          )}
        />
      )}
      {sent && (
        <TextField
          readOnly
          label={t('dailyReport.send.link', 'Link')}
          hint={
            sent.isOutdated
              ? t('dailyReport.send.outdated', 'Shows the report of {time}. It has changed since.', {
                  time,
                })
              : t('dailyReport.send.since', 'Shows the report of {time}.', { time })
          }
          value={sent.url}
          onChange={() => {}}
        />
      )}
    </Dialog>
  )
}
