/**
 * Builds the tiles of the accounting hub from short rows, sorted into four groups. One mapping
 * turns each row into an address and two translation keys, so these follow a fixed pattern and are
 * not typed by hand. The id shapes the address and the page name shapes the keys, which is why the
 * two may differ. Groups and rows keep the order in which they are written.
 */
export interface HubTile {
  id: string
  /** The address of the page that the tile opens. */
  to: string
  /**
   * Goes together with titleFallback, as the description key does with its own fallback text.
   */
  titleKey: string
  titleFallback: string
  descriptionKey: string
  descriptionFallback: string
}

interface HubGroup {
  id: 'sales' | 'costs' | 'money' | 'books'
  title: string
  tiles: readonly HubTile[]
}

/**
 * All four parts are strings, so the compiler does not notice when two of them are swapped.
 */
type Row = readonly [id: string, page: string, title: string, description: string]

/**
 * The row that starts with 'kassenbuch', 'cashBook' gets the address /accounting/kassenbuch and
 * the keys navigation.pages.cashBook and accountingHub.about.cashBook. Changing an id moves the
 * link; changing a page name changes which translations are looked up.
 */
const tilesOf = (rows: readonly Row[]): readonly HubTile[] =>
  rows.map(([id, page, titleFallback, descriptionFallback]) => ({
    id,
    titleFallback,
    descriptionFallback,
    to: `/accounting/${id}`,
    titleKey: `navigation.pages.${page}`,
    descriptionKey: `accountingHub.about.${page}`,
  }))

/** All areas of accounting. Those that a feature serves are shown. */
export const hubGroups: readonly HubGroup[] = [
  {
    id: 'sales',
    title: 'Sales',
    tiles: tilesOf([
      ['quotes', 'quotes', 'Quotes', 'Offers and their answers'],
      ['order-confirmations', 'orderConfirmations', 'Order Confirmations', 'What was agreed'],
      ['delivery-notes', 'deliveryNotes', 'Delivery Notes', 'What was handed over'],
      ['invoices', 'invoices', 'Invoices', 'What customers owe'],
      ['dunning', 'dunning', 'Dunning', 'Who pays late'],
    ]),
  },
  {
    id: 'costs',
    title: 'Costs',
    tiles: tilesOf([['expenses', 'expenses', 'Expenses', 'Receipts and bills']]),
  },
  {
    id: 'money',
    title: 'Money',
    tiles: tilesOf([
      ['banking', 'banking', 'Banking', 'Payments and their documents'],
      ['kassenbuch', 'cashBook', 'Cash Book', 'What is in the till'],
    ]),
  },
  {
    id: 'books',
    title: 'Books',
    tiles: tilesOf([
      ['overview', 'accountingOverview', 'Overview', 'Income, costs and profit'],
      ['profitability', 'profitability', 'Profitability', 'What each project earns'],
      ['assets', 'assets', 'Fixed assets', 'What the business owns'],
      ['reports', 'reports', 'Reports', 'EÜR, DATEV, GoBD export'],
      ['annual-statement', 'ledger', 'Annual Statement', 'Journal and statements'],
      ['layout', 'documentLayouts', 'Document Layouts', 'The look of all papers'],
    ]),
  },
]
