/*
 * Builds the asset register for a chosen year and connects it with its panel and dialogs. The
 * books feed the yearly summary, the map of assets, the open questions and the posting plan, and
 * all of these are worked out anew when the books change. A row opens AssetPanel, which sends
 * edits back through `setEdited`; `dialog` picks between posting and disposals. The same rows
 * decide whether the register can be exported and whether the page shows its empty state.
 */
import { groupBy } from '@common/groupBy'
import { FileSpreadsheet, NotebookPen } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { useIssuer } from '@/core/companies'
import {
  type AssetRegisterRow,
  assetClassName,
  assetsInBooks,
  findGearWithoutAnswer,
  findGoneGear,
  summarizeAssets,
} from '@/data/billing'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead, YearSwitch } from '@/shared/components'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { formatSum } from '@/shared/components/sales'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { searchTexts } from '@/shared/utils/searchUtils'
import { AssetDialog } from './AssetDialog'
import { AssetPanel } from './AssetPanel'
import { assetColumnsOf, GoneGear } from './assetColumns'
import { DisposalsDialog } from './DisposalsDialog'
import { type ExportPdf, generateAnlageverzeichnisExport } from './generateAnlageverzeichnisExport'
import { PostingDialog, useAfaPlan } from './PostingDialog'
import { RegisterOverview } from './RegisterOverview'
import { useAssetBooks } from './useAssetBooks'
import './AssetsRoute.css'

/**
 * Names are all that the search looks at; classes and amounts are not matched.
 */
const search = searchTexts(({ name }: AssetRegisterRow) => [name])

/** Registers have to be kept for ten years. */
const shownYears = 10

/** What the business owns, and what it is still worth at the end of a year. */
export default function AssetsRoute() {
  const { t, locale } = useTranslation()
  const thisYear = Number(useToday().slice(0, 4))
  // Starts with the year that ended last. If today is in 2026, the page opens at 2025; the switch
  // goes forward to 2026 and back as long as the year is above 2016, so 2016 is the earliest one
  // shown.
  const [year, setYear] = useState(thisYear - 1)
  const books = useAssetBooks()
  const issuer = useIssuer()
  const { ownedGear, fixedAssets } = books
  const summary = useMemo(() => summarizeAssets(books, year), [books, year])
  const { rows, totals, register } = summary
  // Maps ids to assets for the detail panel. It does not depend on `year`, so switching years
  // leaves it as it is.
  const inBooks = useMemo(() => {
    const { assets } = assetsInBooks(ownedGear, fixedAssets)
    return new Map(assets.map((asset) => [asset.id, asset]))
  }, [ownedGear, fixedAssets])
  // Ids of deleted gear for which nobody has said what became of it. While there is one, the page
  // does not ask to post the year.
  const open = useMemo(
    () => new Set(findGearWithoutAnswer(ownedGear, fixedAssets).map(({ id }) => id)),
    [ownedGear, fixedAssets],
  )
  const gone = useMemo(() => findGoneGear(ownedGear, fixedAssets), [ownedGear, fixedAssets])
  const posting = useAfaPlan(books, year)
  // Three things must hold: no question is open, the plan has something to change, and the year is
  // over. In 2026 the page can ask for 2025 but not for 2026, which can still be posted through
  // the action above the list.
  const asksToPost = open.size === 0 && posting.isDue && year < thisYear
  // Null means that the dialog is closed, while an empty `asset` opens it for a new one. The
  // dialog is mounted only while this is set, so it starts afresh each time.
  const [edited, setEdited] = useState<{ asset: Partial<FixedAsset>; gear?: OwnedGearItem } | null>(null)
  const [dialog, setDialog] = useState<'posting' | 'disposals' | null>(null)
  // Groups whatever list it is given, but takes the sums from the totals of the whole year. When a
  // search narrows the list, a heading still shows the sums of its full class.
  const groups = useCallback(
    (list: readonly AssetRegisterRow[]) =>
      [...groupBy(list, ({ assetClass }) => assetClass)].map(([id, entries]) => {
        // A class may have no sums; its heading then stands without figures.
        const sums = totals.byClass[id]
        return {
          id,
          title: assetClassName(t, id),
          entries,
          cells: sums && {
            cost: formatSum(sums.acquisitionCost, locale),
            afa: formatSum(sums.currentYearAfa, locale),
            value: formatSum(sums.restbuchwert, locale),
          },
        }
      }),
    [totals, t, locale],
  )
  const page = useListPage({
    entries: rows,
    address: 'asset',
    search,
    groups,
    // Falls back to `register` when the rows of the chosen year lack the id, so that an address
    // can still open such an asset.
    find: (id) => rows.find((row) => row.id === id) ?? register.find((row) => row.id === id),
    // Goes to the current year, whichever year was chosen before.
    showAll: () => setYear(thisYear),
  })
  const columns = useMemo(() => assetColumnsOf(t, year), [t, year])
  const title = t('navigation.pages.assets', 'Fixed assets')
  // Both formats end here. The catch turns a failed export into a message, so callers need no
  // error handling of their own; `exportPdf` is passed for the paper version only.
  const save = (format: 'pdf' | 'csv', exportPdf?: ExportPdf) =>
    generateAnlageverzeichnisExport(year, { ...books, profile: issuer }, { format, exportPdf }).catch(() =>
      showToast({
        type: 'error',
        code: 'FILE_NOT_SAVED',
        message: t('assets.export.failed', 'The file was not made. Try again.'),
      }),
    )
  usePageExport({
    paper: {
      label: t('assets.export.pdf', 'Export register'),
      disabledReason: rows.length ? undefined : t('assets.export.nothing', 'There is nothing in it yet.'),
      // Passes on the PDF function that usePageExport supplies, which the CSV path does without.
      make: (exportPdf) => save('pdf', exportPdf),
    },
  })
  return (
    <GoneGear value={gone}>
      <SeoHead title={title} />
      <ListPage
        tour="fixed-assets"
        className="asset-list"
        page={page}
        title={title}
        columns={columns}
        nameOf={({ name }) => name}
        search={t('assets.search', 'Search name')}
        year={
          <YearSwitch
            name={`${year}`}
            onBack={year > thisYear - shownYears ? () => setYear(year - 1) : undefined}
            onNext={year < thisYear ? () => setYear(year + 1) : undefined}
          />
        }
        overview={
          <RegisterOverview
            summary={summary}
            posting={posting}
            asksToPost={asksToPost}
            open={[...open]}
            onPost={() => setDialog('posting')}
            onShowDisposals={() => setDialog('disposals')}
            onOpen={page.open}
          />
        }
        create={{
          label: t('assets.add', 'Add asset'),
          // Takes the name the list hands over into the new asset, so it need not be typed again.
          onSelect: (name) => setEdited({ asset: { name } }),
        }}
        actions={[
          // The notice above the list has this button as long as the year waits for it.
          posting.rows.length > 0 &&
            !asksToPost && {
              label: t('assets.posting.action', 'Post AfA'),
              icon: NotebookPen,
              isButton: true,
              onSelect: () => setDialog('posting'),
            },
          rows.length > 0 && {
            label: t('assets.export.csv', 'Table for the tax adviser'),
            icon: FileSpreadsheet,
            // `void` drops the promise on purpose: `save` has already dealt with a failure.
            onSelect: () => void save('csv'),
          },
        ]}
        detail={(row) => {
          // Looks up the asset behind the row. If the books no longer have one with this id,
          // nothing is rendered.
          const asset = inBooks.get(row.id)
          return (
            asset && <AssetPanel {...{ row, asset, year, books }} onEdit={setEdited} onClose={page.close} />
          )
        }}
        empty={
          !page.query &&
          !rows.length && (
            <EmptyState
              illustration="list"
              title={t('assets.empty', 'Nothing in the books of {year}', { year })}
              description={t(
                'assets.emptyText',
                'Own gear with a price and a date stands here by itself. Add what else the business has bought.',
              )}
              action={{ label: t('assets.add', 'Add asset'), onClick: () => setEdited({ asset: {} }) }}
            />
          )
        }
      >
        {edited && <AssetDialog {...edited} onCreated={page.reveal} onClose={() => setEdited(null)} />}
        {dialog === 'posting' && <PostingDialog posting={posting} onClose={() => setDialog(null)} />}
        {dialog === 'disposals' && <DisposalsDialog summary={summary} onClose={() => setDialog(null)} />}
      </ListPage>
    </GoneGear>
  )
}
