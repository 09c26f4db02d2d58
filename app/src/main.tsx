import { pause } from '@/shared/utils/pause'
import './styles.css'
import { type ReactNode, StrictMode, startTransition } from 'react'
import { createRoot } from 'react-dom/client'
import { App } from './app/App'
import { followAccount } from './app/boot/followAccount'
import { installGlobalHandlers } from './app/boot/globalHandlers'
import { loadAppState } from './app/boot/loadAppState'
import { runStartTasks } from './app/boot/runStartTasks'
import { preloadScreen, whenPageStands } from './app/routes/screens'
import { readSaveMark } from './data/persistence'
import { preferredLocale, setLocale } from './i18n'
import { captureInstallPrompt } from './shared/services/installPrompt'
import { isCustomerRoute } from './shared/utils/isPublicRoute'

installGlobalHandlers()
captureInstallPrompt()

const container = document.getElementById('root')
if (!container) throw new Error('The page has no root element')
const root = createRoot(container)

// German texts are a chunk of their own; waiting for them keeps the first screen in one language. On a bad network
// English is better than no page, and German follows.
const longestWait = 4000
const texts = setLocale(preferredLocale(), { remember: false })
const withinLimit = (work: Promise<unknown>) => Promise.race([work, pause(longestWait)])
const textsReady = withinLimit(texts)
const state = loadAppState(textsReady)
const preload = () => preloadScreen(location.pathname)
// In a transition React waits for the page's code, which is there, instead of showing its placeholder.
const show = (page: ReactNode) => startTransition(() => root.render(<StrictMode>{page}</StrictMode>))
/** Says why the saved data isn't there, or that nothing is known of it: then it may still come. */
const tellUnopened = async (error?: Error) => {
  // Customers with a link read nothing that rests on this device.
  if (isCustomerRoute(location.pathname)) return show(<App />)
  const { UnopenedState } = await import('./app/boot/UnopenedState')
  if (error || isSilent) show(<UnopenedState error={error} />)
}
let isSilent = true
const heard = () => {
  isSilent = false
}
// On a slow line the code that reads the data may still be on its way, long after the browser has opened it.
readSaveMark().then(heard, heard)
// Some browsers never answer, such as while another window holds the data: the first picture would stay for ever.
setTimeout(() => isSilent && void tellUnopened(), 10_000)
const shown = Promise.all([state.then(preload), preload(), withinLimit(followAccount())]).then(() => {
  show(<App />)
  runStartTasks()
}, tellUnopened)
// After the first screen, and also without one: a newer version may mend what keeps it away. Customers with a link need
// no copy of the application on their phone.
const startUpdates = async () => (await import('./app/updates')).startUpdates()
if (import.meta.env.PROD && !isCustomerRoute(location.pathname))
  void withinLimit(shown).then(() => whenPageStands(() => void startUpdates()))
