import { useVirtualizer } from '@tanstack/react-virtual'
import { Check, Star } from 'lucide-react'
import {
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { categoryLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { classNames } from '@/shared/utils/classNames'
import type { LibraryItem } from '@/types'
import { DeviceName } from '../DeviceName'
import { Provider } from '../Provider'
import { Stepper } from '../Stepper'
import type { PickerRow } from './pickerRows'
import { useSectionName } from './sectionNames'
import type { Picker } from './usePicker'

export interface PickerListHandle {
  /** Reads ↑ ↓ Home End and Enter, also when they are pressed in the search field. */
  handleKey: (event: KeyboardEvent) => void
}

interface PickerListProps {
  id: string
  label: string
  picker: Picker
  single: boolean
  onChoose: (device: LibraryItem) => void
  onActiveChange: (rowId: string | undefined) => void
  ref: Ref<PickerListHandle>
}

/** Draws only the rows in view; the active one is marked, while the focus stays where it is. */
export function PickerList({ id, label, picker, single, onChoose, onActiveChange, ref }: PickerListProps) {
  const { rows } = picker
  const scroller = useRef<HTMLDivElement>(null)
  const isTouch = useMediaQuery('(pointer: coarse)')
  const sectionName = useSectionName()
  const [active, setActive] = useState(0)
  const [shownRows, setShownRows] = useState(rows)
  const virtualizer = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => rows[index]?.id ?? index,
    estimateSize: (index) => (isTouch ? (rows[index]?.type === 'header' ? 36 : 56) : 34),
    overscan: 8,
    initialRect: { width: 0, height: 480 },
  })

  // Another list begins with its first device.
  if (shownRows !== rows) {
    setShownRows(rows)
    if (rows[active]?.id !== shownRows[active]?.id) setActive(0)
  }
  const activeIndex = rows[active]?.type === 'device' ? active : rows.findIndex(isDevice)
  const activeRow = rows[activeIndex]
  const activeId = activeRow && `${id}-${activeIndex}`
  useEffect(() => {
    onActiveChange(activeId)
  }, [activeId, onActiveChange])
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new query starts at the top of its results
  useEffect(() => {
    scroller.current?.scrollTo({ top: 0 })
  }, [picker.query, picker.filter])

  const move = (from: number, step: number) => {
    let next = from
    while (rows[next] && !isDevice(rows[next])) next += step
    if (!rows[next]) return
    setActive(next)
    virtualizer.scrollToIndex(next)
  }
  const handleKey = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing || event.defaultPrevented) return
    const page = 10
    const moves: Record<string, () => void> = {
      ArrowDown: () => move(activeIndex + 1, 1),
      ArrowUp: () => move(activeIndex - 1, -1),
      PageDown: () => move(Math.min(rows.length - 1, activeIndex + page), -1),
      PageUp: () => move(Math.max(0, activeIndex - page), 1),
      Enter: () => activeRow?.type === 'device' && onChoose(activeRow.device),
    }
    const act = Object.hasOwn(moves, event.key) && !event.ctrlKey && !event.metaKey && moves[event.key]
    if (!act) return
    event.preventDefault()
    act()
  }
  useImperativeHandle(ref, () => ({ handleKey }))

  return (
    // biome-ignore lint/a11y/useSemanticElements: a table can't be drawn in parts
    <div
      ref={scroller}
      id={id}
      role="grid"
      aria-label={label}
      aria-rowcount={rows.length}
      aria-activedescendant={activeId}
      aria-multiselectable={!single}
      tabIndex={0}
      className="list"
      onKeyDown={(event) => {
        if (event.target !== event.currentTarget) return
        if (event.key === ' ' && activeRow?.type === 'device') {
          event.preventDefault()
          onChoose(activeRow.device)
        } else handleKey(event)
      }}
    >
      <div role="presentation" className="rows" style={{ height: virtualizer.getTotalSize() }}>
        {virtualizer.getVirtualItems().map((item) => {
          const row = rows[item.index]
          if (!row) return null
          const place = { height: item.size, transform: `translateY(${item.start}px)` }
          if (row.type === 'header')
            return (
              <div key={item.key} {...roles.row} className="head" style={place}>
                <span {...roles.header}>
                  <b>{sectionName(row.slug)}</b>
                  <span className="muted">{row.count}</span>
                </span>
              </div>
            )
          return (
            <PickerDevice
              key={item.key}
              id={`${id}-${item.index}`}
              device={row.device}
              isActive={item.index === activeIndex}
              picker={picker}
              single={single}
              style={place}
              onChoose={() => {
                setActive(item.index)
                onChoose(row.device)
              }}
            />
          )
        })}
      </div>
    </div>
  )
}

const isDevice = (row: PickerRow | undefined) => row?.type === 'device'

// The parts of the grid that plain elements play; the grid itself takes the focus and names its active row.
const roles = {
  row: { role: 'row' },
  cell: { role: 'gridcell', className: 'contents' },
  header: { role: 'rowheader', className: 'contents' },
}

interface PickerDeviceProps {
  id: string
  device: LibraryItem
  isActive: boolean
  single: boolean
  picker: Picker
  style: CSSProperties
  onChoose: () => void
}

function PickerDevice({ id, device, isActive, single, picker, style, onChoose }: PickerDeviceProps) {
  const { t } = useTranslation()
  const quantity = picker.chosen.get(device.id)?.quantity
  const owned = picker.unitsOwned(device)
  const handleClick = ({ target }: MouseEvent<HTMLElement>) => {
    if (!(target instanceof Element && target.closest('.ui-stepper'))) onChoose()
  }
  return (
    // biome-ignore lint/a11y/useSemanticElements: a table can't be drawn in parts
    // biome-ignore lint/a11y/useFocusableInteractive: the grid names its active row
    // biome-ignore lint/a11y/useKeyWithClickEvents: the grid reads the keys
    <div
      role="row"
      id={id}
      aria-selected={quantity !== undefined}
      className={classNames('row', isActive && 'is-active')}
      style={style}
      onClick={handleClick}
    >
      <span {...roles.cell}>
        {!single && (
          <span className="ui-check" data-checked={quantity !== undefined || undefined}>
            {quantity !== undefined && <Check />}
          </span>
        )}
        <span className="name">
          <DeviceName device={device} query={picker.query} />
          {picker.isFavorite(device) && <Star aria-label={t('devicePicker.favorite', 'Favorite')} />}
        </span>
        {picker.query && (
          <span className="muted desk">{categoryLabel(t, device.subcategory || device.category || '')}</span>
        )}
        {owned > 0 && (
          <Provider name={t('devicePicker.owned', '{count} owned', { count: owned })} color={1} />
        )}
        {quantity !== undefined && (
          <Stepper
            aria-label={t('devicePicker.quantityOf', 'Quantity of {name}', { name: device.name })}
            value={quantity}
            max={999}
            onChange={(next) => picker.setQuantity(device, next)}
          />
        )}
      </span>
    </div>
  )
}
