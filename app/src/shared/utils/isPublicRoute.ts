const customerPages = ['/q/', '/gq/', '/rh/', '/sign/', '/no-mails/']
const prefixes = [...customerPages, '/share/']
const pages = ['/landing', '/lumbrisa', '/privacy-policy', '/terms-of-service', '/imprint', '/impressum']

/** Whether a path belongs to a page for people without an account. */
export const isPublicRoute = (path: unknown): boolean =>
  typeof path === 'string' && (pages.includes(path) || prefixes.some((prefix) => path.startsWith(prefix)))

/** Whether a customer reads there what somebody sent them: they need one page, and not the application around it. */
export const isCustomerRoute = (path: string): boolean =>
  customerPages.some((prefix) => path.startsWith(prefix))
