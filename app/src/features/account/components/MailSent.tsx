import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { useReturnPath } from '../hooks/useReturnPath'
import { AccountPage } from './AccountPage'

/** Said for every address alike: whether it has an account concerns nobody else. */
export function MailSent({ email, text }: { email: string; text: string }) {
  const { t } = useTranslation()
  const { from } = useReturnPath()
  return (
    <AccountPage title={t('account.mailSent.title', 'Read your mail')} showsDeviceData>
      <p role="status">
        {t('account.mailSent.text', 'A mail is on its way to {email}.', { email })} {text}
      </p>
      <ButtonLink to={from}>{t('account.goOn', 'Go on working')}</ButtonLink>
    </AccountPage>
  )
}
