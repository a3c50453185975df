/** Stands for the viewers on the web, and for a host or voter without a picture. */
export const GUEST_PICTURE = './assets/img/ui/profile/guest-profile-image.png';
