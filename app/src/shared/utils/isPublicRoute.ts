const prefixes = ['/q/', '/gq/', '/rh/', '/sign/', '/share/']
const pages = ['/landing', '/lumbrisa', '/privacy-policy', '/terms-of-service', '/imprint', '/impressum']

/** Whether a path belongs to a page for people without an account. */
export const isPublicRoute = (path: unknown): boolean =>
  typeof path === 'string' && (pages.includes(path) || prefixes.some((prefix) => path.startsWith(prefix)))
