import type { Page } from '@playwright/test'
import { address, withBuiltApp } from '../../bench/support/serve'
import { sampleBusiness } from '../../test/sampleBusiness'
import { samplePeople } from '../../test/samplePeople'
import { sampleState } from '../../test/sampleState'
import { seedState } from './seed'

interface Screen {
  path: string
  /** Projects in the state; 6 when not given. */
  projects?: number
  /** Invoices, quotes, receipts and so on in the state; 12 when not given, none without projects. */
  papers?: number
  prepare?: (page: Page) => Promise<void>
}

const workspace = (tab: string): Screen => ({ path: `/project/kaltes-ufer?tab=${tab}` })

/** A page as somebody new sees it, and with 200 entries. */
const list = (name: string, path: string): Record<string, Screen> => ({
  [name]: { path },
  [`${name}-empty`]: { path, projects: 0 },
  [`${name}-200`]: { path, papers: 200 },
})

const screens: Record<string, Screen> = {
  dashboard: { path: '/' },
  'dashboard-empty': { path: '/', projects: 0 },
  'dashboard-200': { path: '/', projects: 200 },
  general: workspace('general'),
  package: workspace('camera-package'),
  power: workspace('power-summary'),
  requirements: workspace('project-requirements'),
  rules: workspace('auto-gear'),
  workspace: workspace('gear-list'),
  dialog: {
    ...workspace('gear-list'),
    prepare: async (page) => {
      await page.keyboard.press('Control+e')
      await page.getByRole('dialog').waitFor()
    },
  },
  library: { path: '/device-library' },
  calculator: { path: '/tools/power-calculator' },
  templates: { path: '/templates' },
  archived: { path: '/archived' },
  trash: { path: '/trash' },
  settings: { path: '/settings?section=appearance' },
  'settings-list': { path: '/settings' },
  'settings-backup': { path: '/settings?section=backup' },
  calendar: { path: '/calendar' },
  timeline: workspace('calendar'),
  carnet: workspace('carnet'),
  rental: workspace('rental'),
  budget: workspace('budget'),
  crew: workspace('crew'),
  preproduction: workspace('preproduction'),
  documents: workspace('documents'),
  'call-sheets': workspace('call-sheets'),
  production: { path: '/production-dashboard' },
  signin: { path: '/signin' },
  landing: { path: '/landing' },
  privacy: { path: '/privacy-policy' },
  terms: { path: '/terms-of-service' },
  contacts: { path: '/contacts?focus=contact:contact-5' },
  documentation: { path: '/documentation/user/quickstart' },
  store: { path: '/store' },
  accounting: { path: '/accounting' },
  'accounting-empty': { path: '/accounting', projects: 0 },
  ...list('invoices', '/accounting/invoices'),
  ...list('quotes', '/accounting/quotes'),
  ...list('orders', '/accounting/order-confirmations'),
  ...list('deliveries', '/accounting/delivery-notes'),
  ...list('dunning', '/accounting/dunning'),
  ...list('expenses', '/accounting/expenses'),
  ...list('banking', '/accounting/banking'),
  ...list('cash-book', '/accounting/kassenbuch'),
  ...list('damage-reports', '/damage-reports'),
  invoice: { path: '/accounting/invoices/invoice-0' },
  'new-invoice': { path: '/accounting/invoices/new' },
  quote: { path: '/accounting/quotes/quote-1' },
  'accounting-overview': { path: '/accounting/overview' },
  profitability: { path: '/accounting/profitability' },
  assets: { path: '/accounting/assets' },
  ledger: { path: '/accounting/annual-statement' },
  reports: { path: '/accounting/reports' },
  layouts: { path: '/accounting/layout' },
  'owned-gear': { path: '/owned-gear' },
  'rental-houses': { path: '/rental-houses' },
  subrentals: { path: '/subrentals' },
  time: { path: '/time-tracking' },
  insurance: { path: '/insurance' },
  'data-management': { path: '/data-management' },
  'driving-mode': { path: '/driving-mode' },
  tools: { path: '/tools/camera-simulators' },
  help: { path: '/help' },
  search: { path: '/search' },
  logs: workspace('camera-logs'),
  contracts: workspace('contracts'),
  report: workspace('daily-report'),
  'not-yet': { path: '/pdf-tools' },
  'not-found': { path: '/nowhere' },
}

const sizes = { '1440x900': { width: 1440, height: 900 }, '390x844': { width: 390, height: 844 } }
const themes = ['light', 'dark', 'pink'] as const
const languages = ['en', 'de']

/** Answers how many pictures were taken. */
export const takePictures = (folder: string, wanted: string[]): Promise<number> =>
  withBuiltApp(async (browser) => {
    let count = 0
    const names = Object.keys(screens).filter((name) => !wanted.length || wanted.includes(name))
    const jobs = Object.entries(sizes).flatMap(([size, viewport]) =>
      themes.flatMap((theme) => languages.map((language) => ({ size, viewport, theme, language }))),
    )
    const work = async () => {
      for (let job = jobs.shift(); job; job = jobs.shift()) {
        const { size, viewport, theme, language } = job
        const isPhone = viewport.width < 768
        const context = await browser.newContext({
          viewport,
          baseURL: address,
          locale: language === 'de' ? 'de-DE' : 'en-US',
          hasTouch: isPhone,
          isMobile: isPhone,
          deviceScaleFactor: isPhone ? 2 : 1,
          reducedMotion: 'reduce',
        })
        await context.addInitScript((value) => localStorage.setItem('rigsheet-theme', value), theme)
        const page = await context.newPage()
        let seeded = ''
        for (const name of names) {
          const { path, projects = 6, papers = projects && 12, prepare } = screens[name] as Screen
          const state = `${projects} ${papers}`
          if (seeded !== state) {
            const contacts = projects ? samplePeople() : []
            await seedState(page, {
              ...sampleState(projects),
              ...sampleBusiness(papers),
              contacts,
              preferences: { theme },
            })
          }
          seeded = state
          await page.goto(path)
          await page.locator('html[data-mounted="true"]').waitFor()
          await page.waitForFunction(() => !document.querySelector('.ui-skeleton'))
          await page.waitForTimeout(400)
          await prepare?.(page)
          await page.screenshot({ path: `${folder}/${name}-${size}-${theme}-${language}.png` })
          count += 1
        }
        await context.close()
      }
    }
    await Promise.all([work(), work(), work()])
    return count
  })
