import { renderToStaticMarkup } from 'react-dom/server'
import { Link, Route, Routes, StaticRouter } from 'react-router'
import { pdfTools } from '@/data/pdf-tools'
import { type Locale, setLocale, translate, useTranslation } from '@/i18n'
import { LegalLinks } from '@/shared/components/LegalLinks'
import { HeadContext, type SeoHeadProps } from '@/shared/components/SeoHead'
import { type FeatureRoute, PagesContext, useHasPage } from '@/shared/contexts/registries'
import type { EntryPage } from './entryPage'
import PublicLayout from './layout/PublicLayout'
import { type AppRoute, routeTable } from './routes/routeTable'

// Routes are read here directly: `collected` would bring half the application along.
const routeModules = import.meta.glob<{ routes: FeatureRoute[] }>('../features/*/routes.ts', { eager: true })
const featureRoutes = Object.values(routeModules).flatMap(({ routes }) => routes)

async function renderPage({ path, entryPage }: AppRoute, route: FeatureRoute, locale: Locale) {
  const page = await route.load()
  const rendered: EntryPage = { path, locale, name: route.name, head: {}, body: '' }
  if (entryPage === 'head') {
    rendered.head = (page as unknown as { head: SeoHeadProps }).head
    return rendered
  }
  const keepHead = (head: SeoHeadProps) => {
    rendered.head = head
  }
  rendered.body = renderToStaticMarkup(
    <PagesContext value={featureRoutes}>
      <HeadContext value={keepHead}>
        <StaticRouter location={path}>
          <Routes>
            <Route element={<PublicLayout />}>
              <Route path={path} element={<page.default />} />
            </Route>
          </Routes>
        </StaticRouter>
      </HeadContext>
    </PagesContext>,
  )
  return rendered
}

/** What entry pages say where scripts are switched off. */
function WithoutScripts() {
  const { t } = useTranslation()
  const hasLanding = useHasPage('/landing')
  return (
    <noscript>
      <style>{'.boot{display:none}'}</style>
      <div className="grid justify-items-center gap-3 p-6 text-center [&_a]:underline">
        <p>{t('landing.noScript.text', 'To plan with Kelvora, switch on JavaScript in your browser.')}</p>
        <h2 className="font-semibold">{t('landing.noScript.links', 'Quick Links')}</h2>
        {hasLanding && <Link to="/landing">{t('navigation.pages.landing', 'About Kelvora')}</Link>}
        <LegalLinks />
      </div>
    </noscript>
  )
}

const renderWithoutScripts = () =>
  renderToStaticMarkup(
    <PagesContext value={featureRoutes}>
      <StaticRouter location="/">
        <WithoutScripts />
      </StaticRouter>
    </PagesContext>,
  )

/** The build writes an entry page of its own for each, and can only read what is there once this module has loaded. */
export const renderedPages: EntryPage[] = []
export const withoutScripts: Record<Locale, string> = { en: '', de: '' }

for (const locale of ['en', 'de'] as const) {
  await setLocale(locale, { remember: false })
  withoutScripts[locale] = renderWithoutScripts()
  for (const address of routeTable) {
    const route = featureRoutes.find(({ path }) => path === address.path)
    if (address.entryPage && route) renderedPages.push(await renderPage(address, route, locale))
  }
  for (const { slug, name, summary } of pdfTools) {
    renderedPages.push({
      path: `/pdf-tools/${slug}`,
      locale,
      name: 'PdfToolRoute',
      head: {
        title: `${name(translate)} — ${translate('pdfTools.free', 'Free Online')}`,
        description: `${summary(translate)}. ${translate('pdfTools.private', 'Files stay on this device')}.`,
      },
      body: '',
    })
  }
}
