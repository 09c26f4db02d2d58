import { FileDown, HardDriveDownload } from 'lucide-react'
import { useMemo, useRef, useState } from 'react'
import { importProducts, useProducts } from '@/core/companies'
import { takeBackStep } from '@/core/records'
import { CsvParseError, readProductsCsv, writeProductsCsv } from '@/data/invoices'
import type { Product } from '@/data/records/products'
import { type Translate, useTranslation } from '@/i18n'
import { EmptyState, FileInput, Segmented } from '@/shared/components'
import { type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { formatSum, useUnitName, wordCellFault } from '@/shared/components/sales'
import { showToast } from '@/shared/services/showToast'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { saveFile } from '@/shared/utils/io/saveFile'
import { searchTexts } from '@/shared/utils/searchUtils'
import { ProductForm } from './ProductForm'
import { useProductRows } from './useProductRows'

const search = searchTexts(({ nameDe, nameEn, sku }: Product) => [nameDe, nameEn, sku])
const largestFile = 25_000_000

const columnsOf = (t: Translate): readonly ListColumn<Product>[] => [
  {
    id: 'name',
    label: t('accounting.products.name', 'Name'),
    onPhone: 'name',
    cell: ({ nameDe, nameEn }) => nameDe || nameEn || '',
  },
  {
    id: 'sku',
    label: t('accounting.products.sku', 'Item no.'),
    width: 110,
    from: 560,
    cell: ({ sku }) => sku,
  },
  {
    id: 'price',
    label: t('accounting.products.price', 'Net price'),
    width: 130,
    isNumber: true,
    onPhone: 'end',
    cell: (product) => <Price product={product} />,
  },
]

function Price({ product: { defaultUnitPrice = 0, defaultUnit } }: { product: Product }) {
  const { locale } = useTranslation()
  const unitName = useUnitName()
  return (
    <span>
      <b>{formatSum(defaultUnitPrice, locale)}</b> <small className="muted">{unitName(defaultUnit, 1)}</small>
    </span>
  )
}

/** What lines of invoices can be taken from. */
export default function ProductSettings() {
  const { t, tPlural, locale } = useTranslation()
  const all = useProducts({ withArchived: true })
  const [showArchived, setShowArchived] = useState(false)
  const { rows, activeCount, archivedCount } = useProductRows(all, { showArchived })
  const [added, setAdded] = useState<Partial<Product> | null>(null)
  const picker = useRef<HTMLInputElement>(null)
  const columns = useMemo(() => columnsOf(t), [t])
  const page = useListPage({
    entries: rows,
    address: 'product',
    search,
    find: (id) => all.find((product) => product.id === id),
  })
  const edited = added ?? page.entry

  const readFile = async (file: File) => {
    try {
      if (file.size > largestFile) throw new Error('size')
      const { products, errors, unread } = readProductsCsv(await readTextFile(file))
      const title = tPlural('accounting.products.imported', products.length, {
        one: '{count} product imported',
        other: '{count} products imported',
      })
      const changes = importProducts(products, { description: title })
      const faults = errors.map((error) => `${error.row}: ${wordCellFault(t, error)}`).join('\n')
      const messages = [
        unread.length && t('common.unreadColumns', 'Not read: {columns}', { columns: unread.join(', ') }),
        faults && `${t('accounting.products.leftOut', 'Left out:')}\n${faults.slice(0, 300)}`,
      ]
      showToast({
        type: errors.length || unread.length ? 'warning' : 'success',
        title,
        ...(changes.length && {
          action: { label: t('actions.undo', 'Undo'), onClick: () => takeBackStep(changes) },
        }),
        message: messages.filter(Boolean).join('\n'),
      })
    } catch (error) {
      const [uneven] = error instanceof CsvParseError ? error.errors : []
      showToast({
        type: 'error',
        message: uneven
          ? t(
              'invoices.import.uneven',
              'Row {row} has more or fewer cells than the head. Nothing was imported.',
              {
                row: uneven.row,
              },
            )
          : t(
              'accounting.products.unreadable',
              '{name} is no list of products. Export yours to see its columns.',
              { name: file.name },
            ),
      })
    }
  }
  const create = {
    label: t('accounting.products.new', 'New product'),
    onSelect: (name: string) => setAdded({ nameDe: name }),
  }
  return (
    <ListPage
      tour="products-catalogue"
      page={page}
      title={t('accounting.products.title', 'Products')}
      columns={columns}
      nameOf={({ nameDe }) => nameDe ?? ''}
      search={t('accounting.products.search', 'Name, item no.')}
      create={create}
      subtitle={
        archivedCount > 0 && (
          <Segmented
            label={t('accounting.products.show', 'Show')}
            value={showArchived ? 'archived' : 'active'}
            onChange={(part) => setShowArchived(part === 'archived')}
            segments={[
              { value: 'active', label: t('accounting.products.active', 'Offered'), count: activeCount },
              {
                value: 'archived',
                label: t('accounting.products.archived', 'Archived'),
                count: archivedCount,
              },
            ]}
          />
        )
      }
      actions={[
        {
          label: t('accounting.products.import', 'Import CSV'),
          icon: HardDriveDownload,
          onSelect: () => picker.current?.click(),
        },
        {
          // Without a product it is the table to fill in.
          label: all.length
            ? t('accounting.products.export', 'Export CSV')
            : t('accounting.products.example', 'Save an empty table'),
          icon: FileDown,
          onSelect: () => void saveFile(csvBlob(writeProductsCsv(all, locale)), 'products.csv'),
        },
      ]}
      empty={
        !page.query && (
          <EmptyState
            illustration="list"
            title={t('accounting.products.empty', 'No product yet')}
            description={t(
              'accounting.products.emptyText',
              'What you sell again and again needs typing only once.',
            )}
            action={{ label: create.label, onClick: () => create.onSelect('') }}
          />
        )
      }
    >
      {edited && (
        <ProductForm
          key={edited.id}
          product={edited}
          onNew={page.reveal}
          onClose={() => {
            setAdded(null)
            page.close()
          }}
        />
      )}
      <FileInput
        ref={picker}
        label={t('accounting.products.import', 'Import CSV')}
        accept=".csv,text/csv"
        onChoose={(file) => void readFile(file)}
      />
    </ListPage>
  )
}
