/** A reference to a picture: its address or data URI, its size and, for background images, its place. */
export class qzImage {
  constructor(
    public src: string,
    public width: number,
    public height: number,
    public x = 0,
    public y = 0,
  ) {}
}
