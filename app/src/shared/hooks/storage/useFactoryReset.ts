import { useCallback, useEffect, useRef, useState } from 'react'
import type { ConfirmedReset } from '@/data/storage-service/factoryReset'
import { useTranslation } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'

export type FactoryResetStage = 'closed' | 'explain' | 'confirm'

/** The state of the factory-reset dialog: it explains, asks to confirm, and is busy until the page loads anew. */
export function useFactoryReset(actions: ConfirmedReset) {
  const { t } = useTranslation()
  const [stage, setStage] = useState<FactoryResetStage>('closed')
  const [isResetting, setIsResetting] = useState(false)

  useEffect(() => eventBus.subscribe('factory-reset:open', () => setStage('explain')), [])

  const close = useCallback(() => {
    if (!isResetting) setStage('closed')
  }, [isResetting])

  async function handlePrimary() {
    if (isResetting) return
    if (stage === 'explain') return setStage('confirm')
    setIsResetting(true)
    const { resetAfterBackup } = await import('@/data/storage-service/factoryReset')
    const result = await resetAfterBackup(actions)
    if (result === 'done') return
    setIsResetting(false)
    setStage('closed')
    if (result === 'failed') {
      showToast({
        type: 'error',
        title: t('storage.resetStopped', 'Nothing was deleted'),
        message: t(
          'storage.resetStoppedMessage',
          'The backup could not be saved. Make room on this device and try again.',
        ),
      })
    }
  }

  // The context that hands this function down needs the same one each time.
  const latest = useRef(handlePrimary)
  useEffect(() => {
    latest.current = handlePrimary
  })
  const onFactoryResetModalPrimary = useCallback(() => void latest.current(), [])

  return {
    showFactoryResetModal: stage !== 'closed',
    factoryResetModalStage: stage,
    isFactoryResetting: isResetting,
    closeFactoryResetModal: close,
    onFactoryResetModalPrimary,
  }
}
