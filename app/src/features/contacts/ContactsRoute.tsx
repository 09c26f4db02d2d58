import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { DirectoryPage } from './directory/DirectoryPage'

export default function ContactsRoute() {
  const { t } = useTranslation()
  return (
    <>
      <SeoHead title={t('contacts.title', 'Contacts')} />
      <DirectoryPage />
    </>
  )
}
