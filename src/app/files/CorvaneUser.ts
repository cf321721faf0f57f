/** Who is signed in where a file is stored. */
export class CorvaneUser {
  constructor(
    /** The id that the storage knows the user by. */
    public id: string | number,
    public email?: string | null,
    /** The name that others see. */
    public displayName?: string | null,
    public pictureUrl?: string | null,
    /** A country or language. */
    public locale?: string | null,
  ) {}
}
