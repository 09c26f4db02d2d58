/** A record that the other devices would refuse is not written here either. */
export function expectValid<T>(record: T, validate: (record: unknown) => string | null): T {
  const failure = validate(record)
  if (failure) throw new Error(failure)
  return record
}
