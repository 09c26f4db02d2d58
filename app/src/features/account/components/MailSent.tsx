import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { useReturnPath } from '../hooks/useReturnPath'
import { AccountPage } from './AccountPage'

interface MailSentProps {
  /** Said for every address alike: whether it has an account, or was invited, concerns nobody else. */
  text: string
}

export function MailSent({ text }: MailSentProps) {
  const { t } = useTranslation()
  const { from } = useReturnPath()
  return (
    <AccountPage title={t('account.mailSent.title', 'Read your mail')} showsDeviceData>
      <p role="status">{text}</p>
      <ButtonLink to={from}>{t('account.goOn', 'Go on working')}</ButtonLink>
    </AccountPage>
  )
}
