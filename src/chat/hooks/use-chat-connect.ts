/*
 * Keeps one `ChatClient` connected for the store's current user while the component is mounted.
 * The effect fetches a token, connects with it, and puts the client into the state only once the
 * connection stands. Unmounting or a change of user ends the run and disconnects after pending
 * work.
 */
import { useEffect, useState } from 'react';
import { Scope } from '../../core/scope';
import { chatApi } from '../api/chat-api';
import { ChatChannelMode } from '../api/tables';
import { writeToLog } from '../api/utilities';
import { ChatClient } from '../client/chat-client';
import { useCallbacks, useChatStore } from './contexts';

const RETRY_MS = 3000;

/** Connects the store's user to the group chat. After a failure it says so, and keeps trying. */
export function useChatConnect() {
  const store = useChatStore();
  const callbacks = useCallbacks();
  const record = store.currentUserData;
  const [state, setState] = useState<{ client?: ChatClient; hasFailed?: boolean }>({});

  useEffect(() => {
    if (!record?.id) return;
    const run = new Scope();
    const client = new ChatClient();
    const { name, playerId, serverId } = record;
    const user = { id: record.id, name, image: record.avatarURL || '' };

    // Reads `user.id` at each call, so a renewal asks with the id that the first answer brought.
    const fetchToken = () =>
      chatApi.fetchUserTokenAndId({ id: user.id, name, playerId, serverId, mode: ChatChannelMode.Group });
    const renewToken = async () => {
      const { token } = await fetchToken();
      store.setUserToken(token);
      return token;
    };
    const connect = async (token: string) => {
      try {
        await client.connectUser(user, token, renewToken);
      } catch (error) {
        writeToLog('Connection to chat server failed', error);
        if (!run.isEnded) setState({ hasFailed: true });
        // Only the connection is tried again, with the same token. The new try replaces `attempt`,
        // so that the cleanup waits for the latest one.
        run.after(RETRY_MS, () => {
          attempt = connect(token);
        });
        return;
      }
      if (run.isEnded) return;
      writeToLog('Connected to chat server');
      store.setUserToken(token);
      setState({ client });
    };

    writeToLog('Connecting to chat server...', user);
    let attempt = fetchToken().then(
      ({ token, id }) => {
        if (run.isEnded) return writeToLog('Connection to chat server interrupted');
        user.id = id;
        // The effect depends on the record object and not on its id, so this write doesn't start
        // another connection.
        record.id = id;
        return connect(token);
      },
      error => {
        // Reached only when the token can't be fetched, since `connect` handles its own failures.
        // There is no retry here: the screen is asked to exit.
        writeToLog('Fetch user token error', error);
        if (!run.isEnded) callbacks.onExit?.();
      },
    );

    return () => {
      run.end();
      setState({});
      // Disconnecting waits for a connection attempt under way, and then for the client's `sends`,
      // so that leaving doesn't cut either off.
      attempt
        .then(() => client.sends)
        .then(() => {
          writeToLog('Disconnecting from chat server...');
          client.disconnectUser();
          writeToLog('Disconnected from chat server');
        })
        .catch(error => writeToLog('Disconnect from chat server error', error));
    };
  }, [store, callbacks, record]);

  return state;
}
