import { HardDriveDownload } from 'lucide-react'
import { cardOfCopy, getOffloads } from '@/core/data-management'
import { getRecord, getRecords } from '@/core/records'
import { fieldMatcher, searchKind } from '@/core/search'
import { dataProjects } from '@/data/records/dataProjects'
import { offloads } from '@/data/records/offloads'
import { projects } from '@/data/records/projects'
import { shootingDays } from '@/data/records/shootingDays'
import { type TransferSession, transferSessions } from '@/data/records/transferSessions'

interface CopiedCards {
  session: TransferSession
  production: string
  cards: string
  date: string | undefined
}

const matchCopiedCards = fieldMatcher(({ session, production, cards }: CopiedCards) => [
  { key: 'name', value: production, weight: 2 },
  { key: 'label', value: session.label, weight: 1.5 },
  { key: 'cards', value: cards, weight: 2 },
  { key: 'drives', value: session.drives.map(({ label }) => label).join(', ') },
])

export const searchKinds = [
  searchKind<TransferSession, CopiedCards>({
    id: 'copiedCards',
    title: (t) => t('dataManagement.history.title', 'Copied cards'),
    icon: HardDriveDownload,
    order: 80,
    page: '/data-management/history/:sessionId?',
    records: transferSessions,
    readsAlso: () => [
      getRecords(offloads),
      getRecords(shootingDays),
      getRecords(dataProjects),
      getRecords(projects),
    ],
    entriesOf: (session) => {
      if (session.deletedAt) return []
      const day = session.shootingDayId ? getRecord(shootingDays, session.shootingDayId) : undefined
      const production =
        (day?.dataProjectId && getRecord(dataProjects, day.dataProjectId)?.name) ||
        getRecords(projects).find(({ id }) => id === session.projectId)?.name ||
        session.sessionForm?.productionName ||
        ''
      const cards = getOffloads(session.id).map((offload) => cardOfCopy(offload, day).cardLabel)
      return [{ session, production, cards: [...new Set(cards)].join(', '), date: day?.date }]
    },
    match: matchCopiedCards,
    toResult: ({ session, production, cards, date }) => ({
      id: session.id,
      name: production || session.label,
      to: `/data-management/history/${encodeURIComponent(session.id)}`,
      place: cards,
      date: date ?? session.createdAt,
    }),
  }),
]
