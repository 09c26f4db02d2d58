import type { Project } from '@/types'

const germanLetters: Record<string, string> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss', æ: 'ae', ø: 'o', ł: 'l' }

/** The name of a project as it stands in addresses: "Große Fahrt #2" becomes "grosse-fahrt-2". */
export function slugifyProjectName(name: string | null | undefined): string {
  const slug = (name ?? '')
    .normalize('NFC')
    .toLowerCase()
    .replace(/[äöüßæøł]/g, (letter) => germanLetters[letter] ?? letter)
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .replace(/[^a-z0-9]+/g, '-')
    .slice(0, 80)
    .replace(/^-+|-+$/g, '')
  return slug || 'project'
}

/** A name for addresses that no other project has; those in the trash count, since they can return. */
export function freeSlug(name: string, projects: readonly Project[]): string {
  const base = slugifyProjectName(name)
  const taken = new Set(projects.map(({ slug }) => slug))
  let slug = base
  for (let number = 2; taken.has(slug); number++) slug = `${base}-${number}`
  return slug
}
