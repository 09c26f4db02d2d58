import './AttentionCount.css'

/** How many things wait for a person; nothing where none does. */
export const AttentionCount = ({ count, label }: { count: number; label: string }) =>
  count > 0 && (
    <span className="ui-attention" role="img" aria-label={label} title={label}>
      {count}
    </span>
  )
