import { createStore } from 'zustand/vanilla'

export interface TableImport {
  projectId: string
  /** A card of the temporary gear that takes all rows; without it each goes where the table or its name says. */
  cardId?: string
}

/** What somebody wants to fill from a table. The menu of a card asks for it, and the project's page has the dialog. */
export const tableImport = createStore<TableImport | null>(() => null)

export const openTableImport = (wanted: TableImport): void => tableImport.setState(wanted, true)
