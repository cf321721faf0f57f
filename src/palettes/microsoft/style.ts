/** Ends before the path of the picture below the folder of the icon libraries. */
export const PICTURE_STYLE = 'image;aspect=fixed;html=1;points=[];align=center;fontSize=12;image=img/lib/';
