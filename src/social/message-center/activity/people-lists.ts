// Loaded with the first tap on "View".
export { FollowersListView } from '../../lists/followers-list-view';
export { PatronsListView } from '../../lists/patrons-list-view';
