import { LogIn } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { ButtonLink, EmptyState } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { CloudBackupsCard } from './CloudBackupsCard'
import { EncryptionCard } from './EncryptionCard'

const back = `?from=${encodeURIComponent('/settings?section=cloud')}`

export default function CloudSettings() {
  const { t } = useTranslation()
  const { status } = useAuthContext().auth
  if (status === 'signedIn') {
    return (
      <>
        <EncryptionCard />
        <CloudBackupsCard />
      </>
    )
  }
  return (
    <EmptyState
      illustration="generic"
      title={t('settings.cloud.signedOut', 'Your data is on this device')}
      description={t(
        'settings.cloud.signedOutText',
        'Once you are signed in, you see here what is in the cloud and who can read it.',
      )}
    >
      <ButtonLink variant="primary" icon={LogIn} to={`/signin${back}`}>
        {t('account.signIn.title', 'Sign in')}
      </ButtonLink>
    </EmptyState>
  )
}
