import { TextCursorInput } from 'lucide-react'
import {
  type ComponentProps,
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  use,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useAnchoredPanelPosition } from '@/shared/hooks/ui/useAnchoredPanelPosition'
import { classNames } from '@/shared/utils/classNames'
import { isComposing } from '@/shared/utils/isComposing'
import './TypeaheadInput.css'

export interface Suggestion {
  id: string
  name: string
  icon?: ReactNode
  /** Quiet text behind the name. */
  detail?: ReactNode
  /** Shown in place of the name, such as with its matches marked. */
  label?: ReactNode
}

type InputProps = Omit<
  ComponentProps<'input'>,
  'value' | 'onChange' | 'onSelect' | 'onSubmit' | 'className' | 'ref'
>

interface TypeaheadInputProps<Entry extends Suggestion> extends InputProps {
  value: string
  onChange: (text: string) => void
  /** What fits the text now; the caller ranks. */
  suggestions: readonly Entry[]
  /** A suggestion was chosen by click, or by Enter or Tab after the arrow keys. */
  onSelect: (suggestion: Entry) => void
  /** Enter without a chosen suggestion; `isAsTyped` when the line for that was chosen. */
  onSubmit?: (text: string, isAsTyped: boolean) => void
  /** The first suggestion is what the text means: Enter and Tab take it without the arrow keys. */
  isFirstMeant?: boolean
  /** The words of a last line that takes the text as it was typed. */
  asTyped?: string
  /** What stands at the end of that line. */
  asTypedDetail?: ReactNode
  /** Text below the suggestions, such as the keys that work here. */
  footer?: ReactNode
  /** Draws no frame, for fields within a row. */
  bare?: boolean
  className?: string
  ref?: Ref<HTMLInputElement>
}

/** Pixels between the panel and the edge of the window, and of the widest panel. */
const edge = 8
const widest = 420

/** Suggestions belong to the page's main part; above a dialog only the body is free. */
const layerFor = (input: Element | null): Element =>
  (!input?.closest('[role="dialog"]') && input?.closest('main')) || document.body

/** The panel begins at its field; without room for long names there, it grows from the edge of the window. */
function sideOf({ left, width }: DOMRect): CSSProperties {
  const room = document.documentElement.clientWidth - left - edge
  return room < widest
    ? {
        right: edge,
        minWidth: Math.max(width, room),
        maxWidth: `min(${widest}px, calc(100vw - ${2 * edge}px))`,
      }
    : { left, minWidth: width, maxWidth: widest }
}

/** A text field that offers what the text may mean; any other text is fine too. */
export function TypeaheadInput<Entry extends Suggestion>({
  value,
  onChange,
  suggestions,
  onSelect,
  onSubmit,
  isFirstMeant = false,
  asTyped,
  asTypedDetail,
  footer,
  bare = false,
  className,
  onFocus,
  onBlur,
  onKeyDown,
  ref,
  ...rest
}: TypeaheadInputProps<Entry>) {
  const { tPlural } = useTranslation()
  const id = useId()
  // Everybody may search.
  const isReadOnly = use(ReadOnly) && rest.type !== 'search'
  const input = useRef<HTMLInputElement>(null)
  const frame = useRef<HTMLSpanElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  useImperativeHandle(ref, () => input.current as HTMLInputElement)
  const [wantsPanel, setWantsPanel] = useState(false)
  /**
   * Position of the suggestion that the arrow keys chose; null until they were used. The last line stays the last one,
   * however many suggestions come.
   */
  const [moved, setMoved] = useState<number | null>(null)
  const active = Math.min(moved ?? (isFirstMeant ? 0 : -1), suggestions.length)
  const isOpen = wantsPanel && suggestions.length > 0 && !isReadOnly
  const chosen = isOpen ? suggestions[active] : undefined
  const count = suggestions.length + (asTyped ? 1 : 0)
  const isAsTyped = Boolean(asTyped) && isOpen && active === suggestions.length
  const position = useAnchoredPanelPosition({
    isOpen,
    triggerRef: bare ? input : frame,
    panelRef: panel,
    deps: [suggestions.length],
    trackAnchor: true,
  })

  const close = () => {
    setWantsPanel(false)
    setMoved(null)
  }
  const submit = (isTaken: boolean) => {
    close()
    onSubmit?.(value, isTaken)
  }
  const select = (suggestion: Entry) => {
    close()
    onSelect(suggestion)
  }
  const move = (index: number) => {
    const next = (index + count) % count
    setMoved(next < suggestions.length ? next : Number.POSITIVE_INFINITY)
    panel.current?.querySelectorAll('[role="option"]')[next]?.scrollIntoView({ block: 'nearest' })
  }
  const handleKey = (event: KeyboardEvent<HTMLInputElement>) => {
    onKeyDown?.(event)
    if (event.defaultPrevented || isComposing(event)) return
    const { key } = event
    if (key === 'ArrowDown' || key === 'ArrowUp') {
      if (!suggestions.length) return
      event.preventDefault()
      if (!isOpen) setWantsPanel(true)
      else move(key === 'ArrowDown' ? active + 1 : active < 0 ? count - 1 : active - 1)
    } else if (key === 'Enter' && (chosen || onSubmit)) {
      event.preventDefault()
      if (chosen) select(chosen)
      else submit(isAsTyped)
    } else if (key === 'Tab' && chosen) select(chosen)
    else if (key === 'Escape' && isOpen) {
      event.preventDefault()
      event.stopPropagation()
      close()
    }
  }

  const field = (
    <input
      type="text"
      autoComplete="off"
      {...rest}
      readOnly={rest.readOnly || isReadOnly}
      ref={input}
      className={bare ? classNames('ui-bare-input', className) : undefined}
      role="combobox"
      aria-autocomplete="list"
      aria-expanded={isOpen}
      aria-controls={isOpen ? `${id}-list` : undefined}
      aria-activedescendant={chosen || isAsTyped ? `${id}-${active}` : undefined}
      value={value}
      onChange={(event) => {
        setMoved(null)
        setWantsPanel(true)
        onChange(event.target.value)
      }}
      onFocus={(event) => {
        setWantsPanel(true)
        onFocus?.(event)
      }}
      onBlur={(event) => {
        close()
        onBlur?.(event)
      }}
      onKeyDown={handleKey}
    />
  )
  return (
    <>
      {bare ? (
        field
      ) : (
        <span ref={frame} className={classNames('ui-field', isReadOnly && 'is-static', className)}>
          {field}
        </span>
      )}
      <span className="sr-only" aria-live="polite">
        {isOpen &&
          tPlural('ui.typeahead.count', suggestions.length, {
            one: '{count} suggestion',
            other: '{count} suggestions',
          })}
      </span>
      {isOpen &&
        createPortal(
          <div
            ref={panel}
            className="ui-menu ui-options ui-layer ui-typeahead"
            style={{
              top: position?.top ?? 0,
              ...(position && sideOf(position.anchorRect)),
              visibility: position ? undefined : 'hidden',
            }}
          >
            <div role="listbox" id={`${id}-list`} aria-label={rest['aria-label'] ?? rest.placeholder}>
              {suggestions.map((suggestion, index) => (
                // biome-ignore lint/a11y/useKeyWithClickEvents: the field has the focus and takes the keys
                <div
                  key={suggestion.id}
                  id={`${id}-${index}`}
                  role="option"
                  tabIndex={-1}
                  aria-selected={index === active}
                  className="opt"
                  // The field keeps focus, so that typing goes on.
                  onMouseDown={(event) => event.preventDefault()}
                  onClick={() => select(suggestion)}
                >
                  {suggestion.icon}
                  <span className="grow clip">{suggestion.label ?? suggestion.name}</span>
                  {suggestion.detail && <small className="muted">{suggestion.detail}</small>}
                </div>
              ))}
              {asTyped && (
                // biome-ignore lint/a11y/useKeyWithClickEvents: as above
                <div
                  id={`${id}-${suggestions.length}`}
                  role="option"
                  tabIndex={-1}
                  aria-selected={isAsTyped}
                  className="opt as-typed"
                  onMouseDown={(event) => event.preventDefault()}
                  onClick={() => submit(true)}
                >
                  <TextCursorInput />
                  <span className="grow clip">{asTyped}</span>
                  {asTypedDetail && <small className="muted">{asTypedDetail}</small>}
                </div>
              )}
            </div>
            {footer && <div className="foot">{footer}</div>}
          </div>,
          layerFor(input.current),
        )}
    </>
  )
}
TypeaheadInput.displayName = 'TypeaheadInput'
