import { Menu as Base } from '@base-ui/react/menu'
import { useRender } from '@base-ui/react/use-render'
import { Check, ChevronRight } from 'lucide-react'
import {
  type ComponentProps,
  createContext,
  Fragment,
  memo,
  type ReactElement,
  type ReactNode,
  use,
  useCallback,
  useContext,
  useRef,
  useState,
} from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useArmedAction } from '@/shared/hooks/ui/useArmedAction'
import { useBackToClose } from '@/shared/hooks/ui/useBackToClose'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { swallowRest } from '@/shared/hooks/ui/useOwnPresses'
import { useClosingMotion, useOpensAfterMount } from '@/shared/hooks/ui/usePopupMotion'
import { classNames } from '@/shared/utils/classNames'
import type { IconComponent } from './Button'
import './Menu.css'

export interface MenuEntry {
  label: string
  icon?: IconComponent
  /** Drawn in place of an icon: a tape, a provider's dot. */
  mark?: ReactNode
  onSelect?: () => void
  /** Deleting and the like; these stand last, after a line. */
  danger?: boolean
  /** The entry stays open at the first press and asks "Delete?", or this; only a second press acts. */
  asksFirst?: boolean | string
  /** The entry changes what is shown: whoever may only read doesn't find it. Dangerous ones always do. */
  edits?: boolean
  disabled?: boolean
  /** Why the entry can't be used now; also disables it. */
  disabledReason?: string
  /** What the entry is for, in a column of its own beside the names. */
  purpose?: string
  /** Quiet text at the end, such as a key. */
  detail?: ReactNode
  /** The key that does the same as the entry; not shown on touch screens. */
  shortcut?: string
  /** Whether the entry is on, if it switches something on and off; the menu stays open. */
  checked?: boolean
  /** Choosing the entry closes the menu, where one of several is chosen. */
  closes?: boolean
  /** Entries of a menu that opens to the side. */
  items?: readonly MenuItem[]
  /** The name by which a tour finds the entry. */
  'data-tour'?: string
}

export type MenuItem = MenuEntry | 'line' | null | false | undefined

interface MenuProps {
  /** The button that opens the menu. */
  trigger: ReactElement
  items: readonly MenuItem[]
  /** Text above the entries. */
  heading?: ReactNode
  align?: 'start' | 'center' | 'end'
  side?: 'bottom' | 'top' | 'right' | 'left'
  /** Opens at once, for menus whose code loads with the first press. */
  defaultOpen?: boolean
  onOpenChange?: (open: boolean) => void
}

type ShownItem = MenuEntry | 'line'

/** The entries that are there. Lines part them: none stands at an end, or beside another. */
function tidied(items: readonly MenuItem[]): ShownItem[] {
  const there = items.filter((item): item is ShownItem => Boolean(item))
  const first = there.findIndex((item) => item !== 'line')
  return there.filter(
    (item, index) => item !== 'line' || (index > first && (there[index + 1] ?? 'line') !== 'line'),
  )
}

/** What a menu offers to those who may only read. */
const readable = (items: readonly MenuItem[]): readonly MenuItem[] =>
  tidied(
    items.flatMap((item): MenuItem[] => {
      if (!item || item === 'line') return item ? [item] : []
      if (item.edits || item.danger || item.asksFirst) return []
      if (!item.items) return [item]
      const inner = readable(item.items)
      return inner.length ? [{ ...item, items: inner }] : []
    }),
  )

const Trigger = createContext<ReactElement>(<button type="button" />)
const Content = createContext<LayerProps>({ items: [] })

/**
 * A page with a closed menu draws its button again with each typed letter, and no more of it: button and entries get
 * past the rest by contexts.
 */
export function Menu({
  trigger,
  items,
  heading,
  align = 'end',
  side = 'bottom',
  defaultOpen = false,
  onOpenChange,
}: MenuProps) {
  const latest = useRef(onOpenChange)
  latest.current = onOpenChange
  const tell = useCallback((isOpen: boolean) => latest.current?.(isOpen), [])
  const shown = use(ReadOnly) ? readable(items) : items
  if (shown !== items && !shown.length) return null
  return (
    <Trigger value={trigger}>
      <Content value={{ items: shown, heading, align, side }}>
        <Root defaultOpen={defaultOpen} onOpenChange={tell} />
      </Content>
    </Trigger>
  )
}

const Root = memo(function Root({
  defaultOpen,
  onOpenChange,
}: {
  defaultOpen: boolean
  onOpenChange: (isOpen: boolean) => void
}) {
  const [isOpen, setIsOpen] = useState(defaultOpen)
  const isShown = useOpensAfterMount(isOpen)
  return (
    <Base.Root
      modal={false}
      open={isShown}
      onOpenChange={(open) => {
        setIsOpen(open)
        onOpenChange(open)
      }}
    >
      <Base.Trigger render={<OwnTrigger />} />
      <Popup>
        <OwnLayer />
      </Popup>
    </Base.Root>
  )
})

/** The page's button, with all that makes it open the menu. */
const OwnTrigger = ({ ref, ...props }: ComponentProps<'button'>) =>
  useRender({ render: useContext(Trigger), ref, props })

const OwnLayer = () => <Layer {...useContext(Content)} />

interface AnchoredMenuProps {
  /** The element at which the menu opens; without one it is closed. Many rows can share one menu this way. */
  anchor: Element | null
  items: readonly MenuItem[]
  align?: 'start' | 'center' | 'end'
  /** On phones the menu comes from below, within reach of the thumb. */
  isSheetOnPhones?: boolean
  onClose: () => void
}

/** A menu at an element, for lists in which many rows share one. */
export function AnchoredMenu({
  anchor,
  items,
  align = 'start',
  isSheetOnPhones = false,
  onClose,
}: AnchoredMenuProps) {
  const isPhone = useMediaQuery('(max-width: 767px)')
  const offered = use(ReadOnly) ? readable(items) : items
  const isShown = useOpensAfterMount(anchor !== null && offered.some(Boolean))
  useBackToClose(isShown && isSheetOnPhones, onClose)
  const shownItems = useRef(offered)
  // While the menu fades, its entries stay as they were when one of them was chosen.
  if (anchor) shownItems.current = offered
  return (
    <Base.Root modal={false} open={isShown} onOpenChange={(open) => !open && onClose()}>
      <Popup>
        <Layer
          items={shownItems.current}
          align={align}
          anchor={anchor}
          isSheet={isSheetOnPhones && isPhone}
        />
      </Popup>
    </Base.Root>
  )
}

/** Puts a menu at the bottom of the screen, in place of beside its button. */
const sheetPlace = { position: 'fixed', inset: 'auto 0 0', transform: 'none' } as const

/** Makes what is in a menu only once it opens. */
const Popup = ({ children }: { children: ReactNode }) => (
  <Base.Portal ref={useClosingMotion()}>{children}</Base.Portal>
)

interface LayerProps {
  isSheet?: boolean
  items: readonly MenuItem[]
  heading?: ReactNode
  anchor?: Element | null
  align?: 'start' | 'center' | 'end'
  side?: 'bottom' | 'top' | 'right' | 'left'
}

function Layer({ items, heading, isSheet = false, ...place }: LayerProps) {
  return (
    <Base.Positioner
      className={classNames('ui-layer', isSheet && 'ui-menu-sheet')}
      style={isSheet ? sheetPlace : undefined}
      sideOffset={4}
      collisionPadding={8}
      {...place}
    >
      <Base.Popup className="ui-menu ui-options">
        {heading && (
          <Base.Group>
            <Base.GroupLabel className="ui-menu-heading">{heading}</Base.GroupLabel>
          </Base.Group>
        )}
        <Entries items={items} />
      </Base.Popup>
    </Base.Positioner>
  )
}

/** Entries of a menu. They are not drawn anew when it only moves or closes. */
const Entries = memo(function Entries({ items }: { items: readonly MenuItem[] }) {
  const entries = tidied(items)
  return entries.map((item, index) => {
    // Entries have no identity beyond their place and words.
    const key = `${index}-${item === 'line' ? '' : item.label}`
    if (item === 'line') return <Base.Separator key={key} className="ui-menu-line" />
    const first = entries.findIndex((other) => other !== 'line' && other.danger)
    const line = index === first && index > 0 && entries[index - 1] !== 'line'
    return (
      <Fragment key={key}>
        {line && <Base.Separator className="ui-menu-line" />}
        <Entry {...item} />
      </Fragment>
    )
  })
})

function Entry({
  label,
  icon: Icon,
  mark,
  onSelect,
  danger,
  asksFirst = false,
  disabled,
  disabledReason,
  purpose,
  detail,
  shortcut,
  checked,
  closes = false,
  items,
  'data-tour': tour,
}: MenuEntry) {
  const { t } = useTranslation()
  const { isArmed, press, disarm } = useArmedAction(() => onSelect?.())
  const common = {
    className: classNames('opt', danger && 'danger'),
    disabled: disabled || Boolean(disabledReason),
    label,
    'data-tour': tour,
  }
  const content = (
    <>
      {Icon ? <Icon /> : mark}
      <span className={purpose ? 'name' : 'grow'}>
        {!isArmed ? label : typeof asksFirst === 'string' ? asksFirst : t('ui.delete.sure', 'Delete?')}
        {disabledReason && <small className="muted block">{disabledReason}</small>}
      </span>
      {purpose && <span className="purpose muted">{purpose}</span>}
      {(detail || detail === 0) && <small className="muted">{detail}</small>}
      {shortcut && <small className="muted pointer-coarse:hidden">{shortcut}</small>}
    </>
  )
  if (items) {
    return (
      <Base.SubmenuRoot>
        <Base.SubmenuTrigger {...common}>
          {content}
          <ChevronRight />
        </Base.SubmenuTrigger>
        <Popup>
          <Layer items={items} align="start" side="right" />
        </Popup>
      </Base.SubmenuRoot>
    )
  }
  if (checked !== undefined) {
    return (
      <Base.CheckboxItem
        {...common}
        checked={checked}
        closeOnClick={closes}
        onCheckedChange={() => {
          if (closes) swallowRest()
          onSelect?.()
        }}
      >
        {content}
        <Base.CheckboxItemIndicator>
          <Check />
        </Base.CheckboxItemIndicator>
      </Base.CheckboxItem>
    )
  }
  const isClosing = !asksFirst || isArmed
  return (
    <Base.Item
      {...common}
      closeOnClick={isClosing}
      onClick={(event) => {
        if (!asksFirst) onSelect?.()
        // Whoever saw the menu close would think that it is done.
        else if (!press(event)) return event.preventBaseUIHandler()
        if (isClosing) swallowRest()
      }}
      onBlur={disarm}
    >
      {content}
    </Base.Item>
  )
}
