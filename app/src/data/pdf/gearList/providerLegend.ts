import type { Content } from 'pdfmake/interfaces'
import { assignmentsOf, isOwnGear, providerColors, resolveProviderDisplayName } from '@/data/projects'
import { trimmedText } from '@/shared/utils/shape'
import type { Category } from '@/types'
import { paperCaption } from '../paper'
import { pdfRuns, printableText } from '../pdfText'
import { docProviderColor, pdfProviderKey } from '../providerCells'
import type { PrintContext } from './printContext'

export interface PrintedProvider {
  name: string
  color: string
  /** What a crew member does on the project. */
  role: string
}

export type PrintedProviders = ReadonlyMap<string, PrintedProvider>

/** Each provider of the list once, so that its name and its colour are the same in every row. */
export function printedProviders(
  categories: readonly Category[],
  { project, translate, t }: PrintContext,
): PrintedProviders {
  const providers = new Map<string, PrintedProvider>()
  const names = { project, t: translate }
  const crew = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])]
  const takenBy = new Map<string, string>()
  for (const category of categories) {
    for (const item of category.items ?? []) {
      assignmentsOf(item).forEach((assignment, position) => {
        const key = pdfProviderKey(assignment)
        if (providers.has(key)) return
        const name = printableText(resolveProviderDisplayName(assignment, names)) || t('project.diff.unnamed')
        // As if nobody had given a house a colour of its own: all others keep theirs when somebody does.
        const unchosen = { ...assignment, isOwnColor: false }
        const wanted = isOwnGear(assignment.type) ? providerColors[0] : docProviderColor(unchosen, position)
        // All rental houses share one colour; any other two providers would be mistaken for each other.
        const owner = assignment.type === 'rental' ? 'rental' : key
        const isFree = (color: string) => (takenBy.get(color) ?? owner) === owner
        const color = [wanted, ...providerColors].find(isFree) ?? wanted
        takenBy.set(color, owner)
        const member = crew.find(({ id }) => id && id === assignment.crewMemberId)
        const chosen = assignment.isOwnColor ? assignment.color : undefined
        providers.set(key, { name, color: chosen || color, role: trimmedText(member?.role) })
      })
    }
  }
  return providers
}

export const providerSquare = (color: string) => ({
  width: 6,
  canvas: [{ type: 'rect' as const, x: 0, y: 2.5, w: 6, h: 6, r: 1, color }],
})

export function providerLegend(providers: PrintedProviders, { theme, locale, t }: PrintContext): Content[] {
  if (!providers.size) return []
  const all = [...providers.values()]
  const entries = all.flatMap(({ name, color, role }) => [
    // A square of text wraps with its name when the providers need more than one line.
    ...pdfRuns('■\u00A0', { fontSize: 8, color }),
    ...pdfRuns((role ? `${name} (${role})` : name).replaceAll(' ', '\u00A0'), {
      fontSize: 8,
      color: theme.details,
    }),
    { text: ' '.repeat(7), fontSize: 8 },
  ])
  return [
    {
      columns: [
        {
          ...paperCaption({ locale, colors: theme }, t('project.print.providedBy'), [0, 1.7, 0, 0]),
          width: 'auto',
          noWrap: true,
        },
        { width: '*', text: entries },
      ],
      columnGap: 10,
      lineHeight: 1.3,
      margin: [0, 0, 0, 6],
    },
  ]
}
