/*
 * Lists the texts by which an entry of the history is found: project, session, formatted date,
 * card labels, drive labels and camera packages.
 */
import { formatDate } from '@/shared/utils/dates'
import { searchTexts } from '@/shared/utils/searchUtils'
import type { HistoryEntry } from './useSessionHistory'

export const historySearch = searchTexts(({ projectName, session, day, date, cards }: HistoryEntry) => [
  projectName,
  session.label,
  formatDate(date),
  cards.map(({ card }) => card.cardLabel).join(' '),
  session.drives.map(({ label }) => label).join(' '),
  day?.cameraPackages.map(({ name }) => name).join(' '),
])
