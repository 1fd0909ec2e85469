/** What leaves the app because a person wants it to. Each way tells whether it worked, and none rejects. */
export interface Sharing {
  /** Through the phone's share sheet. Where there is none the file is saved instead. */
  shareFile(file: File): Promise<'shared' | 'saved' | 'cancelled' | 'failed'>;
  /** Through the phone's share sheet and in no other way: `none` where there isn't one. */
  openShareSheet(file: File): Promise<'shared' | 'cancelled' | 'failed' | 'none'>;
  /** Through the phone's share sheet. Where there is none the text is copied instead. */
  shareText(text: string): Promise<'shared' | 'copied' | 'cancelled' | 'failed'>;
  /** Among the person's own pictures, under a name without its ending. */
  savePicture(picture: Blob, name: string): Promise<boolean>;
  copyText(text: string): Promise<boolean>;
}
