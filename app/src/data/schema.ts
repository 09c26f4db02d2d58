/** What a new state has to say of itself. A first visit does without the migrations: it has nothing to bring up to date. */

/** Of the states that this application writes: the highest number of a migration. */
export const STORAGE_VERSION = 254

const files = import.meta.glob(['./migrations/*.ts', '!./migrations/index.ts', '!./migrations/*.test.ts'])

/** The name of each migration is that of its file. */
export const migrationNames: readonly string[] = Object.keys(files).map((file) =>
  file.slice('./migrations/'.length, -'.ts'.length),
)
