import type { StatementPosition } from '@/data/accounting'
import { statementPositions } from '@/data/accounting/ledger'

/** German on each screen, as the statements are. */
export const positionName = (position: string | null): string =>
  statementPositions[position as StatementPosition] ?? ''
