import { useMemo } from 'react'
import { gearCategoryOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Badge, Provider } from '@/shared/components'
import { DeviceName } from '@/shared/components/DeviceName'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import { type ListColumn, useListContext } from '@/shared/components/ListPage'
import type { CatalogDevice, LibraryItem } from '@/types'
import { columnsOf } from '../logic/deviceFacts'
import type { useDeviceFavorites } from './useDeviceFavorites'
import { useFactText } from './useFactText'

/** Columns that each category fills with its own figures and words. */
export const factColumns = ['figure', 'secondFigure', 'word', 'secondWord']

interface DeviceColumnsOptions {
  favorites: ReturnType<typeof useDeviceFavorites>
  /** The catalogue's row, which knows of sockets and plates. */
  rowOf: (id: string) => CatalogDevice | undefined
  unitsOwned: (id: string) => number
  ownsDevices: boolean
}

/** A device's name, what decides between it and its neighbours, and how many are owned. */
export function useDeviceColumns({
  favorites: { favoriteIds, toggleFavorite },
  rowOf,
  unitsOwned,
  ownsDevices,
}: DeviceColumnsOptions): readonly ListColumn<LibraryItem>[] {
  const { t } = useTranslation()
  const factText = useFactText()
  return useMemo(() => {
    const fact = (index: number) => (device: LibraryItem) => {
      const name = columnsOf(gearCategoryOf(device))[index] ?? ''
      const text = factText(device, rowOf(device.id), name)
      return text === '-' ? '' : text
    }
    const owned = (device: LibraryItem) => {
      const count = unitsOwned(device.id)
      return count ? <Provider name={t('devicePicker.owned', '{count} owned', { count })} color={1} /> : null
    }
    const [figure = '', secondFigure = '', word = '', secondWord = ''] = factColumns
    return [
      {
        id: 'star',
        width: 20,
        onPhone: 'side',
        cell: ({ id, name }) => (
          <FavoriteStar
            value={name}
            resolveId={() => id}
            isFavorite={(key) => favoriteIds.has(key)}
            onToggle={toggleFavorite}
            t={t}
            tabIndex={-1}
          />
        ),
      },
      {
        id: 'name',
        onPhone: 'name',
        cell: (device) => (
          <>
            <MarkedDevice device={device} />
            {/* A column of its own would be empty beside most names, and cut the long ones. */}
            <span className="desk flex-none">{owned(device)}</span>
          </>
        ),
      },
      { id: figure, width: 64, isNumber: true, onPhone: 'end', cell: fact(0) },
      { id: secondFigure, width: 70, isNumber: true, from: 560, cell: fact(1) },
      { id: word, width: 116, from: 560, onPhone: 'detail', cell: fact(2) },
      { id: secondWord, width: 130, from: 780, cell: fact(3) },
      ...(ownsDevices ? [{ id: 'owned', isPhoneOnly: true, onPhone: 'below' as const, cell: owned }] : []),
    ]
  }, [t, factText, favoriteIds, toggleFavorite, rowOf, unitsOwned, ownsDevices])
}

function MarkedDevice({ device }: { device: LibraryItem }) {
  const { t } = useTranslation()
  return (
    <>
      <DeviceName device={device} query={useListContext().query} />
      {!device.isStock && <Badge>{t('library.custom', 'Custom')}</Badge>}
    </>
  )
}
