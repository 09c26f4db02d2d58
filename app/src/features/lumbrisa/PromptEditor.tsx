/*
 * Shows one prompt as a list item with its kind, title, text and the buttons to move or delete it.
 * It keeps no state: values come in through the props, and each change goes up as just the field
 * that changed, for the parent to merge and hand back. Place and order belong to the parent too,
 * which is told a direction, not a new position.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import { DeleteButton, IconButton, Segmented, TextArea, TextField } from '@/shared/components'
import type { Dictionary } from './dictionary'
import type { Prompt } from './promptSheet'

interface PromptEditorProps {
  prompt: Prompt
  /** The place of the prompt among the others, counted from 1. */
  number: number
  /**
   * Disables the button down; the one up needs no such prop, as number 1 is the first place.
   */
  isLast: boolean
  texts: Dictionary
  /**
   * Gets only the changed fields, so the receiver has to merge them into the prompt, not replace
   * it.
   */
  onChange: (fields: Partial<Prompt>) => void
  /**
   * Steps are relative, -1 for up and 1 for down.
   */
  onMove: (steps: number) => void
  onRemove: () => void
}

export function PromptEditor({
  prompt,
  number,
  isLast,
  texts,
  onChange,
  onMove,
  onRemove,
}: PromptEditorProps) {
  // Gives the buttons of each prompt a label of their own, which tells them apart in a screen
  // reader: for 2, "Move prompt {number} up" becomes "Move prompt 2 up". Only the first {number}
  // in a text is replaced.
  const numbered = (text: string) => text.replace('{number}', String(number))
  return (
    <li className="ui-card">
      <div className="head">
        <b>{number}</b>
        <Segmented
          label={numbered(texts.type)}
          value={prompt.type}
          onChange={(type) => onChange({ type })}
          segments={[
            { value: 'moderation', label: texts.moderation },
            { value: 'explainer', label: texts.explainer },
          ]}
        />
        <span className="tools">
          <IconButton
            icon={ArrowUp}
            label={numbered(texts.up)}
            disabled={number === 1}
            onClick={() => onMove(-1)}
          />
          <IconButton
            icon={ArrowDown}
            label={numbered(texts.down)}
            disabled={isLast}
            onClick={() => onMove(1)}
          />
          <DeleteButton label={numbered(texts.remove)} onDelete={onRemove} />
        </span>
      </div>
      <TextField
        label={texts.title}
        value={prompt.title}
        onChange={(title) => onChange({ title })}
        autoComplete="off"
      />
      <TextArea
        label={texts.content}
        rows={6}
        value={prompt.content}
        onChange={(content) => onChange({ content })}
      />
    </li>
  )
}
