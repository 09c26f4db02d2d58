import { NavLink } from 'react-router'
import { useTranslation } from '@/i18n'

/** The ways to the legal pages. They are one press away from every public page, the sign-up, Settings and Help. */
export function LegalLinks() {
  const { t } = useTranslation()
  return (
    <>
      <NavLink to="/privacy-policy">{t('legal.privacy.title', 'Privacy Policy')}</NavLink>
      <NavLink to="/terms-of-service">{t('legal.terms.title', 'Terms of Service')}</NavLink>
      <NavLink to="/imprint">{t('legal.imprint.title', 'Imprint')}</NavLink>
    </>
  )
}
