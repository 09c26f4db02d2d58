/*
 * Heads the reading pages with a skip link, the brand, links to sections of the landing page, and
 * the choice of language. Sections and languages are plain links with full addresses, and the
 * click handlers only spare the reader a new load: one scrolls, the other changes the texts in
 * place.
 */
import type { MouseEvent } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { type Locale, setLocale, useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { useHasPage } from '@/shared/contexts/registries'
import { scrollToAnchor } from '@/shared/utils/scrollToAnchor'
import { Brand } from './Brand'
import { mainId } from './mainPart'

const languages: readonly { locale: Locale; name: string }[] = [
  { locale: 'en', name: 'English' },
  { locale: 'de', name: 'Deutsch' },
]

/** Heads the pages that strangers read. All of it also works before any script has run. */
export function PublicHeader() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const hasHelp = useHasPage('/help/*')
  // The keys become anchors: `power` links to `/landing#about-power`. Renaming one breaks its link
  // unless the id on the landing page changes along with it.
  const sections = {
    power: t('landing.nav.features', 'What it does'),
    offline: t('landing.nav.offline', 'Offline and private'),
  }
  return (
    <header className="public-header">
      <a className="ui-button primary skip-link" href={`${pathname}#${mainId}`} onClick={scrollToAnchor}>
        {t('landing.nav.skipToContent', 'Skip to content')}
      </a>
      <div>
        <Link to="/landing" className="public-brand">
          <Brand size={26} />
          Kelvora
        </Link>
        <nav className="public-sections desk" aria-label={t('landing.nav.sections', 'About Kelvora')}>
          {Object.entries(sections).map(([id, title]) => (
            <a key={id} href={`/landing#about-${id}`} onClick={scrollToAnchor}>
              {title}
            </a>
          ))}
          {hasHelp && <Link to="/help">{t('navigation.pages.help', 'Help')}</Link>}
        </nav>
        <LanguageLinks />
        <ButtonLink to="/">{t('landing.nav.open', 'Open Kelvora')}</ButtonLink>
      </div>
    </header>
  )
}

function LanguageLinks() {
  const { t, locale: current } = useTranslation()
  // Taken apart at once, so that `location` in `choose` remains the browser's own object; the one
  // from the router has no `assign`.
  const { pathname, search, hash } = useLocation()
  const navigate = useNavigate()
  const choose = async (event: MouseEvent, locale: Locale) => {
    // Must come before the first `await`. By the time the texts have arrived, the browser would
    // already have followed the link.
    event.preventDefault()
    // Without the texts the link still leads to the page that the server has in this language.
    if (!(await setLocale(locale))) return location.assign(`${pathname}?lang=${locale}`)
    // A `?lang=de` left behind would contradict the new choice, so the whole query goes and the
    // hash stays: `/help?lang=de#start` becomes `/help#start`. Replacing adds no step to the
    // history, and the reader keeps their place on the page.
    if (search) await navigate(pathname + hash, { replace: true, preventScrollReset: true })
  }
  return (
    <nav className="public-languages" aria-label={t('landing.nav.language', 'Language')}>
      {languages.map(({ locale, name }) => (
        <a
          key={locale}
          href={`${pathname}?lang=${locale}`}
          lang={locale}
          hrefLang={locale}
          aria-label={`${locale.toUpperCase()}, ${name}`}
          aria-current={locale === current ? 'true' : undefined}
          onClick={(event) => void choose(event, locale)}
        >
          {locale.toUpperCase()}
        </a>
      ))}
    </nav>
  )
}
