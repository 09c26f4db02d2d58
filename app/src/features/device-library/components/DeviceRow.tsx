import { gearCategoryOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Badge, Provider } from '@/shared/components'
import { DeviceName } from '@/shared/components/DeviceName'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import type { LibraryItem } from '@/types'
import { useFactText } from '../hooks/useFactText'
import { columnsOf } from '../logic/deviceFacts'
import { useLibraryList } from './libraryContext'
import './DeviceRow.css'

/** One device in the list: its name, what decides between it and its neighbours, and how many are owned. */
export function DeviceRow({ device }: { device: LibraryItem }) {
  const { t } = useTranslation()
  const list = useLibraryList()
  const factText = useFactText()
  const owned = list.unitsOwned(device.id)
  const row = list.rowOf(device.id)
  const [figure, secondFigure, word, secondWord] = columnsOf(gearCategoryOf(device)).map((name) =>
    factText(device, row, name),
  )
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row around it reads the keys
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      className="device-row"
      // A press on the star only stars: on phones the device would cover the list.
      onClick={(event) => !(event.target as Element).closest('.star') && list.press(device, event)}
    >
      <span
        className="ui-check"
        aria-hidden="true"
        onClick={(event) => {
          event.stopPropagation()
          list.select(device.id, event)
        }}
      />
      <span className="star">
        <FavoriteStar
          value={device.name}
          resolveId={() => device.id}
          isFavorite={list.isFavorite}
          onToggle={list.toggleFavorite}
          t={t}
          tabIndex={-1}
        />
      </span>
      <span className="name">
        <DeviceName device={device} query={list.query} />
        {!device.isStock && <Badge>{t('library.custom', 'Custom')}</Badge>}
      </span>
      <Fact className="figure" text={figure} />
      <Fact className="figure second" text={secondFigure} />
      <Fact className="word clip" text={word} />
      <Fact className="word second clip" text={secondWord} />
      {owned > 0 && (
        <span className="owned">
          <Provider name={t('devicePicker.owned', '{count} owned', { count: owned })} color={1} />
        </span>
      )}
    </div>
  )
}

/** What nobody knows stays quiet. */
const Fact = ({ text, className }: { text?: string; className: string }) => (
  <span className={text === '-' ? `${className} unknown` : className} title={text}>
    {text}
  </span>
)
