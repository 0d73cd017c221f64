-- A stable function doesn't see the rows of its own statement, so any number of first messages passed together.
alter function get_direct_message_send_state(uuid) volatile;
