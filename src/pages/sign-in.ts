/*
 * Finishes a sign-in for the service that the page's body names.
 */
import { finishSignIn } from '../app/storage/signInPages';

finishSignIn(document.body.dataset.service!, window);
