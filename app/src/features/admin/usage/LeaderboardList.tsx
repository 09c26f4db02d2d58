import './LeaderboardList.css'

export interface RankedItem {
  /** Labels are unique within a card. */
  label: string
  count: number
}

interface LeaderboardListProps {
  title: string
  /** The items in the order in which they are ranked. */
  items: readonly RankedItem[]
  emptyMessage: string
}

/** A ranked list of what is used most. */
export const LeaderboardList = ({ title, items, emptyMessage }: LeaderboardListProps) => (
  <section className="ui-card leaderboard">
    <h2>{title}</h2>
    {items.length ? (
      <ol>
        {items.map(({ label, count }) => (
          <li key={label}>
            <span className="clip" title={label}>
              {label}
            </span>
            <b>{count}</b>
          </li>
        ))}
      </ol>
    ) : (
      <p>{emptyMessage}</p>
    )}
  </section>
)
