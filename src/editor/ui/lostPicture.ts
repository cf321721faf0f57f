/** What stands in the place of a picture that can't be shown. */
export const lostPicture = { shape: 'rectangle', fillColor: 'none', strokeColor: '#999999', dashed: '1' } as const;

export const lostPictureStyle = Object.entries(lostPicture)
  .map(([key, value]) => `${key}=${value};`)
  .join('');
