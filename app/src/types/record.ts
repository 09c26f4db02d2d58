/**
 * A stored record that may carry fields written by a newer version. They are kept as they are,
 * so every update copies the whole record and changes only what it knows.
 */
export interface OpenRecord {
  [field: string]: unknown
}

export interface EntityRecord extends OpenRecord {
  id: string
}
