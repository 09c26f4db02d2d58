import { Link } from 'react-router'
import { useTranslation } from '@/i18n'

export function NotAvailableYet() {
  const { t } = useTranslation()
  return (
    <main className="grid justify-items-center gap-3 p-12 text-center">
      <h1 className="text-xl font-semibold">{t('navigation.notYet.title', 'Not available yet')}</h1>
      <p className="text-quiet">{t('navigation.notYet.text', 'This page comes with a later version.')}</p>
      <Link className="ui-button" to="/">
        {t('errors.notFound.actions.dashboard', 'Go to dashboard')}
      </Link>
    </main>
  )
}
