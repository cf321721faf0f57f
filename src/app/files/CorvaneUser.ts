/** Who is signed in where a file is stored. */
export class CorvaneUser {
  constructor(
    /** As the storage gives it. */
    public id: string | number,
    public email?: string | null,
    /** The name that others see. */
    public displayName?: string | null,
    public pictureUrl?: string | null,
    /** A country or language. */
    public locale?: string | null,
  ) {}
}
