import { CloudUpload } from 'lucide-react'
import { useState } from 'react'
import { syncEngine } from '@/data/sync'
import { useTranslation } from '@/i18n'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** Sends everything again, for whoever sees something else on another device. */
export function SendAgainRow() {
  const { t, tPlural } = useTranslation()
  const offline = useOfflineReason()
  const [isSending, setIsSending] = useState(false)

  async function send() {
    setIsSending(true)
    try {
      const count = await syncEngine.resyncAllEntities()
      if (count === null) throw new Error('Nothing syncs from this tab')
      // Files and mails that were given up as well.
      await (await import('@/data/sync/side-effects/drainSideEffects')).retrySideEffects()
      showToast({
        type: 'success',
        title: t('settings.sendAgain.done', 'Everything is in the cloud'),
        message: tPlural('settings.sendAgain.count', count, {
          one: '{count} record was compared and sent.',
          other: '{count} records were compared and sent.',
        }),
      })
    } catch (error) {
      reportWarn({ message: 'Sending everything again was interrupted', error, source: 'SendAgainRow' })
      showToast({
        type: 'warning',
        title: t('settings.sendAgain.failed', 'Not everything is sent yet'),
        message: t('settings.sendAgain.later', 'Kelvora goes on by itself as soon as the server answers.'),
      })
    } finally {
      setIsSending(false)
    }
  }

  return (
    <SettingsActionRow
      title={t('settings.sendAgain.title', 'Another device shows something else?')}
      description={t(
        'settings.sendAgain.description',
        'Compares everything with the cloud and sends it again. Nothing is deleted.',
      )}
      icon={CloudUpload}
      actionLabel={t('settings.sendAgain.action', 'Send everything again')}
      isLoading={isSending}
      loadingLabel={t('settings.sendAgain.sending', 'Sending…')}
      disabledReason={offline}
      onClick={() => void send()}
    />
  )
}
