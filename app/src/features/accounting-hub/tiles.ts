import {
  BellRing,
  Boxes,
  ChartColumn,
  ChartPie,
  ClipboardCheck,
  FileText,
  Landmark,
  LayoutTemplate,
  type LucideIcon,
  PackageCheck,
  Percent,
  ReceiptEuro,
  ReceiptText,
  Scale,
  Wallet,
} from 'lucide-react'

export interface HubTile {
  id: string
  /** Its page. */
  to: string
  titleKey: string
  titleFallback: string
  descriptionKey: string
  descriptionFallback: string
  Icon: LucideIcon
}

interface HubGroup {
  id: 'sales' | 'costs' | 'money' | 'books'
  title: string
  tiles: readonly HubTile[]
}

type Row = readonly [id: string, page: string, title: string, description: string, Icon: LucideIcon]

const tilesOf = (rows: readonly Row[]): readonly HubTile[] =>
  rows.map(([id, page, titleFallback, descriptionFallback, Icon]) => ({
    id,
    Icon,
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
      ['quotes', 'quotes', 'Quotes', 'Offers and their answers', FileText],
      ['order-confirmations', 'orderConfirmations', 'Order Confirmations', 'What was agreed', ClipboardCheck],
      ['delivery-notes', 'deliveryNotes', 'Delivery Notes', 'What was handed over', PackageCheck],
      ['invoices', 'invoices', 'Invoices', 'What customers owe', ReceiptText],
      ['dunning', 'dunning', 'Dunning', 'Who pays late', BellRing],
    ]),
  },
  {
    id: 'costs',
    title: 'Costs',
    tiles: tilesOf([['expenses', 'expenses', 'Expenses', 'Receipts and bills', ReceiptEuro]]),
  },
  {
    id: 'money',
    title: 'Money',
    tiles: tilesOf([
      ['banking', 'banking', 'Banking', 'Payments and their documents', Landmark],
      ['kassenbuch', 'cashBook', 'Cash Book', 'What is in the till', Wallet],
    ]),
  },
  {
    id: 'books',
    title: 'Books',
    tiles: tilesOf([
      ['overview', 'accountingOverview', 'Overview', 'Income, costs and profit', ChartColumn],
      ['profitability', 'profitability', 'Profitability', 'What each project earns', ChartPie],
      ['assets', 'assets', 'Fixed assets', 'What the business owns', Boxes],
      ['reports', 'reports', 'Reports', 'EÜR, DATEV, GoBD export', Percent],
      ['annual-statement', 'ledger', 'Annual Statement', 'Journal and statements', Scale],
      ['layout', 'documentLayouts', 'Document Layouts', 'The look of all papers', LayoutTemplate],
    ]),
  },
]
