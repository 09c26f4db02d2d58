/*
 * Tells people that this browser can't write to drives, and whether their setup will be waiting
 * for them on a computer. It checks no support itself: the steps show it when `canCopy` is false.
 */
import { useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/** Most phones, and some browsers, let no page write to drives. */
export function OnlyOnComputers() {
  const { t } = useTranslation()
  // Decides the last sentence only: null means that nobody is signed in.
  const isSignedIn = useCurrentUid() !== null
  return (
    <Notice title={t('dataManagement.unsupported.title', 'Copy on a computer')} data-testid="dm-unsupported">
      {t(
        'dataManagement.unsupported.text',
        'This browser can’t write to drives. Open Kelvora in Chrome or Edge on a computer.',
      )}{' '}
      {isSignedIn
        ? t('dataManagement.unsupported.synced', 'What you set up here is there, too.')
        : t('dataManagement.unsupported.local', 'Sign in, and what you set up here is there, too.')}
    </Notice>
  )
}
