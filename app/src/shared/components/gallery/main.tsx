// The components at a glance, for development: `npx vite app`, then /gallery.html?theme=dark&lang=de
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { setLocale } from '@/i18n'
import '@/styles.css'
import { TooltipLayer } from '../TooltipLayer'
import { Gallery } from './Gallery'

const query = new URLSearchParams(location.search)
document.documentElement.dataset.theme = query.get('theme') ?? 'light'
// Awaited before the first render, so nothing is drawn until the locale is set. Any other `lang`
// leaves the locale alone.
if (query.get('lang') === 'de') await setLocale('de', { remember: false })
const container = document.getElementById('root')
// A page without an element `root` stays empty instead of failing.
if (container) {
  createRoot(container).render(
    <StrictMode>
      <MemoryRouter>
        <Gallery />
        <TooltipLayer />
      </MemoryRouter>
    </StrictMode>,
  )
}
