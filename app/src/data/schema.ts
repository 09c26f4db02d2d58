/** What a new state has to say of itself. A first visit does without the migrations: it has nothing to bring up to date. */

/** The version of the states that this application writes: the highest number of a migration. */
export const STORAGE_VERSION = 254

/**
 * The version of synced records with encrypted fields among readable ones. Versions that know no such fields leave
 * these records alone by it: they would send them back in plain form. So no migration may have this number.
 */
export const SEALED_FIELDS_VERSION = 255

const files = import.meta.glob(['./migrations/*.ts', '!./migrations/index.ts', '!./migrations/*.test.ts'])

/** The name of each migration is that of its file. */
export const migrationNames: readonly string[] = Object.keys(files).map((file) =>
  file.slice('./migrations/'.length, -'.ts'.length),
)
