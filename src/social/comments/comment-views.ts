export { commentBoardModalInstance } from './board/comment-board-modal';
export { commentPanel } from './comment-panel';
