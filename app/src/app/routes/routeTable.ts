import { matchPath } from 'react-router'

/** An address of the application, and what its page is called. */
export interface AppRoute {
  path: string
  titleKey: string
  title: string
  /** Public pages stand alone: no navigation around them. */
  bare?: boolean
  /** The build writes one for this address: with the whole page, to be read before any script has run, or its head. */
  entryPage?: 'whole' | 'head'
}

const page = (path: string, name: string, title: string): AppRoute => ({
  path,
  titleKey: `navigation.pages.${name}`,
  title,
})
const barePage = (path: string, name: string, title: string): AppRoute => ({
  ...page(path, name, title),
  bare: true,
})
const readingPage = (path: string, name: string, title: string): AppRoute => ({
  ...barePage(path, name, title),
  entryPage: 'whole',
})

/** Every address of the application. Those that no feature serves yet show a quiet "not available yet" page. */
export const routeTable: readonly AppRoute[] = [
  // The navigation lists pages in this order.
  page('/', 'dashboard', 'Dashboard'),
  page('/calendar', 'calendar', 'Calendar'),
  page('/templates', 'templates', 'Templates'),
  page('/device-library/:deviceId?', 'deviceLibrary', 'Device Library'),
  page('/owned-gear', 'ownedGear', 'Owned Gear'),
  page('/rental-houses', 'rentalHouses', 'Rental Houses'),
  page('/subrentals', 'subrentals', 'Sub-Rentals'),
  { ...page('/store', 'accessories', 'Accessories'), entryPage: 'head' },
  page('/contacts', 'contacts', 'Contacts'),
  page('/time-tracking', 'timeTracking', 'Time Tracking'),
  page('/production-dashboard', 'productionDashboard', 'Production Dashboard'),
  page('/accounting', 'accounting', 'Accounting'),
  page('/tools/camera-simulators', 'cameraTools', 'Camera Tools'),
  page('/tools/power-calculator', 'powerCalculator', 'Power Calculator'),
  page('/pdf-tools', 'pdfTools', 'PDF Tools'),
  page('/data-management', 'dataManagement', 'Data Management'),
  page('/driving-mode', 'drivingMode', 'Driving Mode'),
  page('/help/*', 'help', 'Help'),
  page('/settings', 'settings', 'Settings'),
  // No entry of the navigation leads to the following pages: one gets there from those above.
  page('/templates/:templateId', 'template', 'Template'),
  page('/p/:slug', 'project', 'Project'),
  page('/project/:projectId', 'project', 'Project'),
  page('/accounting/quotes', 'quotes', 'Quotes'),
  page('/accounting/quotes/new', 'newQuote', 'New Quote'),
  page('/accounting/quotes/:id', 'quote', 'Quote'),
  page('/accounting/quotes/:id/edit', 'quoteEditor', 'Edit Quote'),
  page('/accounting/order-confirmations', 'orderConfirmations', 'Order Confirmations'),
  page('/accounting/order-confirmations/:id', 'orderConfirmation', 'Order Confirmation'),
  page('/accounting/delivery-notes', 'deliveryNotes', 'Delivery Notes'),
  page('/accounting/invoices', 'invoices', 'Invoices'),
  page('/accounting/invoices/new', 'newInvoice', 'New Invoice'),
  page('/accounting/invoices/:id', 'invoice', 'Invoice'),
  page('/accounting/dunning', 'dunning', 'Dunning'),
  page('/accounting/expenses', 'expenses', 'Expenses'),
  page('/accounting/expenses/manual', 'expenseManual', 'New Expense'),
  page('/accounting/expenses/scan', 'expenseScan', 'Scan Receipt'),
  page('/accounting/expenses/upload', 'expenseUpload', 'Upload Receipt'),
  page('/accounting/expenses/travel/:id?', 'expenseTravel', 'Travel Expenses'),
  page('/accounting/expenses/:id', 'expense', 'Expense'),
  page('/accounting/banking', 'banking', 'Banking'),
  page('/accounting/kassenbuch', 'cashBook', 'Cash Book'),
  page('/accounting/overview', 'accountingOverview', 'Overview'),
  page('/accounting/profitability', 'profitability', 'Profitability'),
  page('/accounting/assets', 'assets', 'Fixed assets'),
  page('/accounting/annual-statement', 'ledger', 'Annual Statement'),
  page('/accounting/reports', 'reports', 'Reports'),
  page('/accounting/layout', 'documentLayouts', 'Document Layouts'),
  page('/settings/accounting/:page?', 'accountingSettings', 'Accounting Settings'),
  page('/scan', 'scan', 'Scan'),
  page('/insurance', 'insurance', 'Insurance'),
  page('/archived', 'archived', 'Archived'),
  page('/trash', 'trash', 'Trash'),
  page('/search', 'search', 'Search'),
  page('/calendar/feeds', 'calendarFeeds', 'Calendar Feeds'),
  page('/damage-reports/:id?', 'damageReports', 'Damage Reports'),
  readingPage('/privacy-policy', 'privacyPolicy', 'Privacy Policy'),
  readingPage('/imprint', 'imprint', 'Imprint'),
  readingPage('/impressum', 'imprint', 'Imprint'),
  readingPage('/terms-of-service', 'termsOfService', 'Terms of Service'),
  barePage('/signin', 'signIn', 'Sign In'),
  barePage('/signup', 'signUp', 'Create Account'),
  barePage('/forgot-password', 'newPassword', 'New Password'),
  barePage('/new-password', 'newPassword', 'New Password'),
  barePage('/auth/callback', 'signIn', 'Sign In'),
  barePage('/share/:projectId/:token', 'sharedProject', 'Shared Project'),
  barePage('/sign/:token', 'signContract', 'Sign Contract'),
  page('/shared-documents', 'sharedDocuments', 'Inbox'),
  page('/invites', 'invites', 'Invitations'),
  page('/tools/lens-coverage', 'lensCoverage', 'Lens Coverage'),
  page('/tools/dof-simulator', 'dofSimulator', 'Depth of Field'),
  page('/tools/diopter-calculator', 'diopterCalculator', 'Diopter Calculator'),
  page('/tools/shimming-guide', 'shimmingGuide', 'Shimming Guide'),
  page('/tools/frame-line-composer', 'frameLineComposer', 'Frame Line Composer'),
  page('/tools/film-length-calculator', 'filmLengthCalculator', 'Film Length Calculator'),
  page('/pdf-tools/workflow-editor', 'pdfWorkflows', 'PDF Workflows'),
  page('/pdf-tools/:toolSlug', 'pdfTools', 'PDF Tools'),
  page('/data-management/history/:sessionId?', 'importHistory', 'History'),
  page('/documentation/*', 'documentation', 'Documentation'),
  barePage('/lumbrisa', 'lumbrisa', 'Lumbrisa'),
  readingPage('/landing', 'landing', 'About Kelvora'),
  barePage('/q/:token', 'quote', 'Quote'),
  barePage('/gq/:token', 'gearQuote', 'Gear Rental Quote'),
  barePage('/no-mails/:token', 'stopMails', 'No More Mails'),
  barePage('/rh/*', 'rentalCatalogue', 'Rental Catalogue'),
  page('/admin/feedback', 'adminFeedback', 'Feedback'),
  page('/admin/search-analytics', 'adminSearch', 'Search Analytics'),
]

/** Older addresses and where their pages are now. */
export const redirects: Readonly<Record<string, string>> = {
  '/projects': '/',
  '/connected-crew': '/contacts?tab=crew',
  '/timeline': '/subrentals',
  '/analytics': '/production-dashboard',
  '/tools/cinema-apps': '/tools/camera-simulators',
  '/workflow': '/pdf-tools/workflow-editor',
  '/workflow-editor': '/pdf-tools/workflow-editor',
}

export const findRoute = (pathname: string): AppRoute | undefined =>
  routeTable.find(({ path }) => matchPath(path, pathname))

export const accountingSettings = '/settings/accounting'

/** The address one level up; null for the places that the navigation itself offers. */
export function parentOf(pathname: string): string | null {
  const segments = pathname.split('/').filter(Boolean)
  if (segments[0] === 'p' || segments[0] === 'project') return '/'
  if (pathname === accountingSettings) return '/accounting'
  for (let count = segments.length - 1; count > 0; count--) {
    const path = `/${segments.slice(0, count).join('/')}`
    if (findRoute(path)) return path
  }
  return null
}
