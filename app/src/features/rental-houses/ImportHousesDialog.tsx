import { offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'
import { Button, Dialog, FileUploader, Notice, Select, Table } from '@/shared/components'
import { type FoundHouse, type HouseChoice, useHouseImport } from './useHouseImport'
import './ImportHousesDialog.css'

const shownAtOnce = 100
const shownRows = 20

/** Shows whom a file holds, and takes them over. */
export function ImportHousesDialog({ onClose }: { onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  const { file, houses, count, choiceOf, choose, ...source } = useHouseImport()
  const { unreadable = [], unread = [] } = file ?? {}
  const add = () => {
    offerUndo(
      tPlural('rentalHouses.import.done', count, {
        one: '{count} rental house imported',
        other: '{count} rental houses imported',
      }),
      source.add(),
    )
    onClose()
  }
  const optionsFor = ({ known }: FoundHouse): { value: HouseChoice; label: string }[] => [
    { value: 'skip', label: t('rentalHouses.import.skip', 'Leave out') },
    ...(known
      ? [{ value: 'complete' as const, label: t('rentalHouses.import.complete', 'Add what is missing') }]
      : []),
    {
      value: 'add',
      label: known
        ? t('rentalHouses.import.another', 'Add as another house')
        : t('rentalHouses.import.add', 'Add'),
    },
  ]
  const noteOn = ({ known, isRepeated }: FoundHouse) => {
    if (known) {
      const name = [known.name, known.city].filter(Boolean).join(', ')
      return t('rentalHouses.import.known', 'Known: {name}', { name })
    }
    return isRepeated && t('rentalHouses.import.repeated', 'Stands in the file already')
  }
  return (
    <Dialog
      isOpen
      keepOpenOutside
      width={720}
      onClose={onClose}
      onSubmit={() => count && add()}
      title={t('rentalHouses.import.title', 'Import rental houses')}
      description={t(
        'rentalHouses.import.text',
        'A CSV file from a spreadsheet, or JSON. Columns such as name, city, phone and email are found by their headings, in English or German.',
      )}
      summary={file?.name}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary" disabled={!count}>
            {count
              ? tPlural('rentalHouses.import.addCount', count, {
                  one: 'Import {count} house',
                  other: 'Import {count} houses',
                })
              : t('rentalHouses.import.action', 'Import')}
          </Button>
        </>
      }
    >
      <div className="house-import">
        <FileUploader
          accept=".csv,.tsv,.txt,.json,text/csv,text/plain,application/json"
          onFiles={([chosen]) => chosen && void source.read(chosen)}
        />
        {source.isBroken && (
          <Notice tone="error">
            {t('rentalHouses.import.broken', 'This file can’t be read. Choose another one.')}
          </Notice>
        )}
        {file && !houses.length && (
          <Notice tone="warning">
            {t(
              'rentalHouses.import.none',
              'No rental houses found. The first line has to name the columns, one of them “Name”.',
            )}
          </Notice>
        )}
        {houses.length > 0 && unread.length > 0 && (
          <p className="muted">
            {t('common.unreadColumns', 'Not read: {columns}', { columns: unread.join(', ') })}
          </p>
        )}
        {houses.length > 0 && unreadable.length > 0 && (
          <Notice tone="warning">
            {tPlural(
              'rentalHouses.import.unreadable',
              unreadable.length,
              {
                one: 'Row {rows} has no name and is left out.',
                other: 'Rows {rows} have no name and are left out.',
              },
              {
                rows: unreadable.slice(0, shownRows).join(', ') + (unreadable.length > shownRows ? ' …' : ''),
              },
            )}
          </Notice>
        )}
        {houses.length > 0 && (
          <Table
            label={t('rentalHouses.import.found', 'Rental houses in the file')}
            rows={houses.slice(0, shownAtOnce)}
            columns={[
              {
                id: 'name',
                label: t('rentalHouses.name', 'Name'),
                render: (house) => (
                  <>
                    {[house.fields.name, house.fields.city].filter(Boolean).join(', ')}
                    <small>{noteOn(house)}</small>
                  </>
                ),
              },
              {
                id: 'reach',
                label: t('rentalHouses.phone', 'Phone'),
                isExtra: true,
                render: ({ fields }) => fields.phone,
              },
              {
                id: 'email',
                label: t('rentalHouses.email', 'Email'),
                isExtra: true,
                render: ({ fields }) => fields.email,
              },
              {
                id: 'choice',
                label: t('rentalHouses.import.action', 'Import'),
                width: '180px',
                render: (house) => (
                  <Select
                    aria-label={house.fields.name}
                    value={choiceOf(house)}
                    options={optionsFor(house)}
                    onChange={(choice) => choose(house.id, choice)}
                  />
                ),
              },
            ]}
          />
        )}
        {houses.length > shownAtOnce && (
          <p className="muted">
            {t('rentalHouses.import.more', 'and {count} more', { count: houses.length - shownAtOnce })}
          </p>
        )}
      </div>
    </Dialog>
  )
}
