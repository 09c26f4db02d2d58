const pages: Readonly<Record<string, string>> = {
  d: '/',
  t: '/templates',
  c: '/contacts',
  s: '/settings',
  p: '/pdf-tools',
  a: '/tools/camera-simulators',
}

/** The page behind the letter that follows G. */
export const pageForLetter = (key: string): string | undefined =>
  Object.hasOwn(pages, key.toLowerCase()) ? pages[key.toLowerCase()] : undefined
