/** Gives the fields of a loaded record their empty values if they are null or missing, because forms can't show null. */
export function fillEmptyFields<Form extends object>(form: Form, emptyValues: Partial<Form>): void {
  for (const field of Object.keys(emptyValues) as (keyof Form)[]) form[field] ??= emptyValues[field]!
}
